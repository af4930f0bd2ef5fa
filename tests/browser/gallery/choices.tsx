import { useState } from 'react';
import { ScrollView, Switch, Text, TextInput, View } from 'react-native';

import { TierBadge } from '@/areas/account/TierBadge';
import { HiddenContactText } from '@/areas/chat/HiddenContactText';
import { ApplicationDisclosure } from '@/components/ApplicationDisclosure';
import { Button } from '@/components/Button';
import { ChoiceSheet } from '@/components/ChoiceSheet';
import { ConsentBox } from '@/components/ConsentBox';
import { FilterModal, type FilterSelection } from '@/components/FilterModal';
import { HeaderIconButton } from '@/components/HeaderIconButton';
import { Bell, CreditCard, MapPin, MessageSquare, Trash2, Wrench } from '@/components/icons';
import { ListRow } from '@/components/ListRow';
import { ObHelpCue } from '@/components/ObHelpCue';
import { ObPillRow } from '@/components/ObPillRow';
import { ObStatusTag } from '@/components/ObStatusTag';
import { RadioChips } from '@/components/RadioChips';
import { SegmentedControl } from '@/components/SegmentedControl';
import { SelectRow } from '@/components/SelectRow';
import { obColors } from '@/components/theme/original-blue';
import { ViewTabs } from '@/components/ViewTabs';

const LOOKS = [undefined, 'original-blue'] as const;
const LONG =
  'Unit 4B, 1024 Sampaguita Street corner Ilang-Ilang, Barangay San Antonio, Makati City';
const LEGAL = [
  { value: 'terms', label: 'Terms of Service' },
  { value: 'privacy', label: 'Privacy Policy' },
];
const STAGES = ['Before', 'During the work', 'After', 'Signature'].map((label) => ({
  value: label,
  label,
}));
const PILLS = ['All', 'Needs action', 'Upcoming', 'In progress', 'Done', 'Cancelled'].map(
  (label) => ({
    value: label,
    label,
  }),
);
const GROUPS = [
  {
    key: 'sort',
    label: 'Sort by',
    options: ['Newest first', 'Oldest first', 'Price'].map((label) => ({ value: label, label })),
  },
  {
    key: 'service',
    label: 'Services',
    multi: true,
    options: [
      'Cleaning',
      'Aircon',
      'Plumbing',
      'Electrical',
      'Pest control',
      'Moving',
      'Tutoring',
    ].map((label) => ({
      value: label,
      label,
    })),
  },
];
const APPLIED: FilterSelection = { sort: ['Newest first'], service: ['Aircon', 'Moving'] };
const nothing = () => {};

/** Rows, tabs, chips, tags and sheets. */
export default function Choices() {
  const [sheet, setSheet] = useState('');
  const [picked, setPicked] = useState('terms');
  const [pill, setPill] = useState('All');
  const [radius, setRadius] = useState<number | null>(10);
  const [on, setOn] = useState(true);
  return (
    <ScrollView contentContainerStyle={{ gap: 16, paddingVertical: 16 }}>
      <View style={{ gap: 16, paddingHorizontal: 16 }}>
        <SegmentedControl
          onSelect={setPicked}
          options={LEGAL}
          selected={picked}
          testID="segments"
        />
        {LOOKS.map((appearance) => (
          <View key={String(appearance)} style={{ gap: 12 }}>
            <ViewTabs
              appearance={appearance}
              onSelect={setPicked}
              options={LEGAL}
              selected={picked}
            />
            <ViewTabs
              appearance={appearance}
              onSelect={nothing}
              options={STAGES}
              selected="After"
              wrapLabels
            />
            <ViewTabs
              appearance={appearance}
              onSelect={nothing}
              options={STAGES}
              selected="After"
            />
          </View>
        ))}
      </View>
      {LOOKS.map((appearance) => (
        <View key={String(appearance)} style={{ paddingHorizontal: appearance ? 20 : 0 }}>
          <ListRow
            appearance={appearance}
            icon={Bell}
            onPress={nothing}
            title="Notifications"
            value="On"
          />
          <ListRow
            appearance={appearance}
            icon={MapPin}
            onPress={nothing}
            subtitle={LONG}
            title="Home"
          />
          <ListRow
            appearance={appearance}
            onPress={nothing}
            photo={{ name: 'Ana Lim' }}
            subtitle="Cleaner"
            title="Ana Lim"
          />
          <ListRow appearance={appearance} title="Address" value={LONG} />
          <ListRow appearance={appearance} title="Address" value={LONG} wrapValue />
          <ListRow appearance={appearance} title="Total" value="₱1,250.00" wrapValue />
          <ListRow
            appearance={appearance}
            icon={CreditCard}
            onPress={nothing}
            radio
            selected
            showChevron={false}
            title="GCash"
          />
          <ListRow
            appearance={appearance}
            disabled
            icon={CreditCard}
            onPress={nothing}
            title="Maya"
          />
          <ListRow
            appearance={appearance}
            right={<Switch accessibilityLabel="Job alerts" onValueChange={setOn} value={on} />}
            subtitle="Sounds and vibration"
            title="Job alerts"
          />
          <ListRow
            appearance={appearance}
            destructive
            icon={Trash2}
            onPress={nothing}
            title="Delete account"
          />
        </View>
      ))}
      <ObPillRow
        accessibilityLabel="Bookings"
        gutter={20}
        onSelect={setPill}
        options={PILLS}
        selected={pill}
        testID="pills"
        trailing={<Wrench color={obColors.action} size={24} />}
      />
      <ObPillRow
        accessibilityLabel="Sort"
        gutter={20}
        onSelect={setPill}
        options={PILLS}
        selected={pill}
      />
      <View style={{ gap: 16, paddingHorizontal: 20 }}>
        <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 8 }}>
          {(['oat', 'soft', 'sage', 'success', 'neutral', 'danger'] as const).map((tone) => (
            <ObStatusTag key={tone} label={`Tone ${tone}`} tone={tone} />
          ))}
        </View>
        <View style={{ backgroundColor: obColors.soft, padding: 12 }}>
          <ObStatusTag label="Soft on soft" onSoft tone="soft" />
        </View>
        <ObStatusTag label={LONG} tone="oat" />
        <ObHelpCue label="How quotes work" onPress={nothing} />
        <View style={{ flexDirection: 'row', gap: 8 }}>
          <TierBadge tier="pro" />
          <TierBadge tier="elite" />
          <TierBadge onPress={nothing} tier="verified" label="Commission 12%" />
        </View>
        <View style={{ backgroundColor: obColors.blue, flexDirection: 'row', gap: 12, padding: 8 }}>
          {[0, 7, 42, 128].map((count) => (
            <HeaderIconButton key={count} count={count} label="Messages" onPress={nothing}>
              <MessageSquare color={obColors.headerInk} size={24} />
            </HeaderIconButton>
          ))}
        </View>
        {LOOKS.map((appearance) => (
          <View key={String(appearance)} style={{ gap: 12 }}>
            <RadioChips
              appearance={appearance}
              label="How far you travel"
              onChange={setRadius}
              options={[5, 10, 20, 40].map((km) => ({ value: km, label: `${km} km` }))}
              value={radius}
            />
            <SelectRow
              appearance={appearance}
              icon={Wrench}
              kind="radio"
              onPress={nothing}
              selected
              title="Plumbing"
            />
            <SelectRow
              appearance={appearance}
              icon={Wrench}
              kind="checkbox"
              onPress={nothing}
              selected
              subtitle="TESDA certificate needed"
              title="Electrical work"
            />
            <SelectRow
              appearance={appearance}
              kind="checkbox"
              onPress={nothing}
              subtitle={LONG}
              title={LONG}
            />
            <SelectRow
              appearance={appearance}
              disabled
              kind="radio"
              onPress={nothing}
              title="Not available"
            />
          </View>
        ))}
        <ConsentBox
          checked={on}
          error="Tick this box to go on."
          label="I agree that Dalvenora keeps my details until it opens in my area, and tells me when it does."
          linkLabel="How we use your details"
          onLinkPress={nothing}
          onToggle={() => setOn(!on)}
        />
        <ConsentBox checked={false} disabled draft label="Send me offers." onToggle={nothing} />
        <ApplicationDisclosure title="Why join">
          <Text>Because it is good.</Text>
        </ApplicationDisclosure>
        <HiddenContactText text="Call me at [contact details hidden until you book] after six." />
        {['sheet', 'filters', 'blue filters'].map((name) => (
          <Button
            key={name}
            onPress={() => setSheet(name)}
            size="sm"
            title={`Open ${name}`}
            variant="secondary"
          />
        ))}
      </View>
      <ChoiceSheet
        onClose={() => setSheet('')}
        testID="sheet"
        title="Why do you cancel this job?"
        visible={sheet === 'sheet'}
      >
        <View style={{ gap: 8, padding: 16 }}>
          <SelectRow kind="radio" onPress={nothing} selected title="I can't reach the customer" />
          <SelectRow kind="radio" onPress={nothing} title="Something else" />
          <TextInput placeholder="Tell us more" style={{ borderWidth: 1, padding: 12 }} />
        </View>
      </ChoiceSheet>
      {LOOKS.map((appearance) => (
        <FilterModal
          key={String(appearance)}
          appearance={appearance}
          groups={GROUPS}
          initialValue={APPLIED}
          onApply={() => setSheet('')}
          onClose={() => setSheet('')}
          visible={sheet === (appearance ? 'blue filters' : 'filters')}
        />
      ))}
    </ScrollView>
  );
}
