import type { Translate } from '@/i18n'
import { chordText } from '@/shared/hooks/ui/useShortcutText'

/** What the keys do on a row of a gear list. Each action has one here; others that do the same go on working. */
export function gearListKeys(t: Translate): [action: string, keys: string][] {
  const arrows = (modifier: string) => `${chordText(t, `${modifier}+↑`)} ↓`
  return [
    [t('settings.keyboard.quantity', 'Change the quantity'), chordText(t, 'Enter')],
    [t('settings.keyboard.newQuantity', 'Type a new quantity'), chordText(t, '1–9')],
    [t('settings.keyboard.name', 'Change the name'), chordText(t, 'F2')],
    [t('settings.keyboard.details', 'Everything about the item'), '→'],
    [t('settings.keyboard.toCategory', 'Go to the category'), '←'],
    [t('settings.keyboard.move', 'Move up or down'), arrows('Alt')],
    [t('settings.keyboard.addToCategory', 'Add an item to the category'), chordText(t, 'A')],
    [t('settings.keyboard.duplicate', 'Duplicate'), chordText(t, 'D')],
    [t('settings.keyboard.remove', 'Remove; press twice'), chordText(t, 'Delete')],
    [t('settings.keyboard.select', 'Select'), chordText(t, 'Space')],
    [t('settings.keyboard.selectMore', 'Select the next one too'), arrows('Shift')],
    [t('settings.keyboard.selectAll', 'Select all'), chordText(t, 'Mod+A')],
  ]
}
