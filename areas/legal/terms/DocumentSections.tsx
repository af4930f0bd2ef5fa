import { useMemo, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { LegalDocument } from '@/areas/legal/documents/legal-document';
import { legalDocSections, type LegalTextSection } from '@/areas/legal/legal-doc-sections';
import { LegalText } from '@/areas/legal/LegalText';
import { ChevronDown, ChevronUp } from '@/components/icons';
import { Revealed } from '@/components/RevealingScrollView';
import { obColors, obRadius, obSize, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { useResponsive } from '@/hooks/useResponsive';

type SectionsProps = {
  sections: readonly LegalTextSection[];
  /** The position of the one that is open. */
  open: number | null;
  onOpen: (position: number | null) => void;
};

/** The titles of a document, and the text of the one that was chosen. */
export function DocumentSections({ document }: { document: LegalDocument }) {
  const sections = useMemo(() => legalDocSections(document), [document]);
  const [open, setOpen] = useState<number | null>(null);
  const Sections = useResponsive().isPhone ? SectionCards : SectionReader;
  return <Sections onOpen={setOpen} open={open} sections={sections} />;
}

function SectionCards({ sections, open, onOpen }: SectionsProps) {
  return (
    <View style={styles.cards}>
      {sections.map(({ title, content }, position) => {
        const isOpen = position === open;
        const Chevron = isOpen ? ChevronUp : ChevronDown;
        return (
          // The one above may close and take its long text away: the title that was pressed stays in sight.
          <Revealed key={title} call={isOpen ? 1 : 0}>
            <View style={styles.card}>
              <Pressable
                accessibilityLabel={`${title}, ${isOpen ? 'expanded' : 'collapsed'}`}
                accessibilityRole="button"
                aria-expanded={isOpen}
                onPress={() => onOpen(isOpen ? null : position)}
                style={({ pressed }) => [styles.cardHead, pressed && styles.pressed]}
              >
                <Text style={styles.cardTitle}>{title}</Text>
                <View aria-hidden>
                  <Chevron color={obColors.action} size={20} />
                </View>
              </Pressable>
              {isOpen ? (
                <View style={styles.cardText}>
                  <LegalText text={content} />
                </View>
              ) : null}
            </View>
          </Revealed>
        );
      })}
    </View>
  );
}

/** On wide windows the titles stand beside the text. */
function SectionReader({ sections, open, onOpen }: SectionsProps) {
  const shown = sections[open ?? 0];
  return (
    <View style={styles.reader} testID="legal-document-wide">
      <View accessibilityRole="tablist" style={styles.rail}>
        {sections.map((section, position) => {
          const isShown = section === shown;
          return (
            <Pressable
              key={section.title}
              accessibilityLabel={section.title}
              accessibilityRole="tab"
              aria-selected={isShown}
              onPress={() => onOpen(position)}
              style={[styles.tab, isShown && styles.shownTab]}
            >
              <Text style={[styles.tabTitle, isShown && styles.shownTabTitle]}>
                {section.title}
              </Text>
            </Pressable>
          );
        })}
      </View>
      {shown ? (
        <View style={styles.panel}>
          {/* Chosen from far down the titles, the text begins above the screen. */}
          <Revealed call={(open ?? -1) + 1}>
            <Text accessibilityRole="header" style={styles.panelTitle}>
              {shown.title}
            </Text>
          </Revealed>
          <LegalText text={shown.content} />
        </View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  cards: { gap: spacing.sm },
  card: { backgroundColor: obColors.card, borderRadius: obRadius.card },
  cardHead: {
    alignItems: 'center',
    flexDirection: 'row',
    gap: spacing.md,
    minHeight: 52,
    paddingHorizontal: spacing.base,
    paddingVertical: spacing.md,
  },
  pressed: { opacity: 0.6 },
  cardTitle: { ...obType.bodyStrong, color: obColors.ink, flex: 1 },
  cardText: { paddingBottom: spacing.base, paddingHorizontal: spacing.base },
  reader: { alignItems: 'flex-start', flexDirection: 'row', gap: spacing.lg },
  rail: { gap: spacing.xs, width: 320 },
  tab: {
    borderRadius: obRadius.field,
    justifyContent: 'center',
    minHeight: obSize.target,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
  },
  shownTab: { backgroundColor: obColors.soft },
  tabTitle: { ...obType.body, color: obColors.inkBody },
  shownTabTitle: { ...obType.bodyStrong, color: obColors.action },
  panel: {
    backgroundColor: obColors.card,
    borderRadius: obRadius.card,
    flex: 1,
    gap: spacing.md,
    padding: spacing.lg,
  },
  panelTitle: { ...obType.title, color: obColors.ink },
});
