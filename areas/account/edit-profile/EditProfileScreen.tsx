import { useRouter } from 'expo-router';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { AvatarPicker } from '@/areas/account/AvatarPicker';
import { useNames } from '@/areas/account/edit-profile/useNames';
import { personName } from '@/areas/frames/ProfileCircle';
import { BottomActionBar } from '@/components/BottomActionBar';
import { Button } from '@/components/Button';
import { FIRST_NAME, LAST_NAME } from '@/components/field-kinds';
import { FormError } from '@/components/FormError';
import { Input } from '@/components/Input';
import { RevealingScrollView } from '@/components/RevealingScrollView';
import { ScreenHeader } from '@/components/ScreenHeader';
import { TextLink } from '@/components/TextLink';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useAuthStore } from '@/services/session/auth.store';
import { formatPHPhone } from '@/utils/ph-phone';

const EDIT_PROFILE_MAX_WIDTH = 680;
/** From this width on the two names stand side by side. */
const ROOM_FOR_BOTH_NAMES = 600;

/** Where a customer changes the photo and the name that others see. */
export function EditProfileScreen() {
  const gutter = { paddingHorizontal: usePhoneGutter() };
  const user = useAuthStore((state) => state.user);
  const names = useNames();
  return (
    <View style={styles.screen}>
      <ScreenHeader
        fallback={Routes.TABS.PROFILE}
        testID="edit-profile-header"
        title="Edit profile"
      />
      <RevealingScrollView
        contentContainerStyle={[styles.page, gutter]}
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
        style={styles.filling}
      >
        <AvatarPicker
          name={(user && personName(user)) || 'Customer'}
          size={80}
          testID="edit-profile-avatar-picker"
          uri={user?.avatarUrl ?? null}
        />
        <NameFields names={names} />
        <Contacts email={user?.email?.trim()} phone={user?.phone?.trim()} />
        <FormError appearance="original-blue" testID="edit-profile-error" text={names.failure} />
      </RevealingScrollView>
      <BottomActionBar testID="edit-profile-actions">
        <Button
          appearance="original-blue"
          loading={names.isSaving}
          onPress={names.save}
          title="Save"
        />
      </BottomActionBar>
    </View>
  );
}

function NameFields({ names: { typed, errors, type } }: { names: ReturnType<typeof useNames> }) {
  const isWide = useWindowDimensions().width >= ROOM_FOR_BOTH_NAMES;
  const cell = isWide && styles.filling;
  return (
    <View style={[styles.names, isWide && styles.sideBySide]}>
      <View style={cell}>
        <Input
          {...FIRST_NAME}
          appearance="original-blue"
          error={errors.firstName}
          onChangeText={(firstName) => type({ firstName })}
          value={typed.firstName}
        />
      </View>
      <View style={cell}>
        <Input
          {...LAST_NAME}
          appearance="original-blue"
          error={errors.lastName}
          onChangeText={(lastName) => type({ lastName })}
          value={typed.lastName}
        />
      </View>
    </View>
  );
}

/** How the account is reached; both are changed where one signs in with them. */
function Contacts({ email, phone }: { email?: string; phone?: string }) {
  const router = useRouter();
  return (
    <View style={styles.contacts}>
      <View
        accessibilityLabel={`Email, ${email || 'not added'}`}
        accessible
        testID="edit-profile-email"
      >
        <Text style={styles.label}>Email</Text>
        <Text numberOfLines={1} style={styles.value}>
          {email || 'Not added'}
        </Text>
      </View>
      <View>
        <View accessible testID="edit-profile-phone">
          <Text style={styles.label}>Mobile number</Text>
          <Text style={styles.value}>{phone ? formatPHPhone(phone) : 'Not added'}</Text>
        </View>
        {phone ? (
          <TextLink
            appearance="original-blue"
            onPress={() => router.push(Routes.AUTH.SIGN_IN_METHODS)}
            spoken="Change in Sign-in methods, mobile number"
            style={styles.link}
            text="Change in Sign-in methods"
          />
        ) : null}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { backgroundColor: obColors.surface, flex: 1 },
  filling: { flex: 1 },
  page: {
    alignSelf: 'center',
    maxWidth: EDIT_PROFILE_MAX_WIDTH,
    paddingVertical: spacing.lg,
    width: '100%',
  },
  names: { paddingTop: spacing.lg },
  sideBySide: { flexDirection: 'row', gap: spacing.md },
  contacts: { gap: spacing.base, paddingBottom: spacing.base },
  label: { ...obType.metaStrong, color: obColors.ink },
  value: { ...obType.body, color: obColors.inkBody },
  link: { alignSelf: 'flex-start', marginVertical: 0 },
});
