import { usePreference } from '@/core/state'
import { type Translate, useTranslation } from '@/i18n'
import { isApplePlatform } from '@/shared/utils/isApplePlatform'
import { type Chord, chordFor, describeChord, type ShortcutAction } from '@/shared/utils/shortcuts'

/** Names a chord as the keys of this device are labelled. */
export const chordText = (t: Translate, chord: Chord): string =>
  describeChord(chord, isApplePlatform(), (key) => {
    if (key === 'Ctrl') return t('ui.keys.control', 'Ctrl')
    if (key === 'Delete') return t('ui.keys.delete', 'Del')
    if (key === 'Space') return t('ui.keys.space', 'Space')
    return key === 'Shift' ? t('ui.keys.shift', 'Shift') : key
  })

/** The keys for an action, as "Ctrl K" or "⌘K". */
export function useShortcutText(action: ShortcutAction): string {
  const { t } = useTranslation()
  return chordText(t, chordFor(action, usePreference<unknown>('keyboardShortcuts', undefined)))
}
