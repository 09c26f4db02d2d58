import type { SheetCastMember } from '@/data/records/project-sections/callSheets'
import { useTranslation } from '@/i18n'
import { type RowField, RowsEditor } from '../builder/RowsEditor'
import { rowsOf, type SectionProps } from './sectionProps'

/** Who plays that day, and when they are picked up, made up and on set. */
export function CastSection(props: SectionProps) {
  const { t } = useTranslation()
  const time = { kind: 'time' } as const
  const fields: RowField<SheetCastMember>[] = [
    { name: 'number', label: t('callSheet.cast.number', 'No.') },
    { name: 'name', label: t('callSheet.cast.character', 'Character') },
    { name: 'actor', label: t('callSheet.cast.actor', 'Actor') },
    { name: 'pickupTime', label: t('callSheet.times.pickup', 'Pickup'), ...time },
    { name: 'makeUpTime', label: t('callSheet.cast.makeUp', 'Make-up'), ...time },
    { name: 'onSetTime', label: t('callSheet.cast.onSet', 'On set'), ...time },
    { name: 'notes', label: t('callSheet.notes.title', 'Notes'), isWide: true },
  ]
  return (
    <RowsEditor
      isForm
      fields={fields}
      addLabel={t('callSheet.cast.add', 'Add role')}
      {...rowsOf(props, 'cast')}
    />
  )
}
