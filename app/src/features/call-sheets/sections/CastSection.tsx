import { castOfSheet, castToKeep, datesOf, snapshotOf } from '@/data/call-sheets'
import type { CallSheet, SheetCastMember } from '@/data/records/project-sections/callSheets'
import { useTranslation } from '@/i18n'
import { type RowField, RowsEditor } from '../builder/RowsEditor'
import type { SectionProps } from './sectionProps'

/** Whom the shot list needs on the days of a sheet, as the paper has it. */
function plannedCast(sheet: CallSheet) {
  const members = datesOf(sheet).flatMap((date) => snapshotOf(sheet, date)?.cast ?? [])
  return [...new Map(members.map((member) => [member.id, member])).values()]
}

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
  const { sheet, editSheet } = props
  const planned = plannedCast(sheet)
  return (
    <RowsEditor
      isForm
      fields={fields}
      addLabel={t('callSheet.cast.add', 'Add role')}
      rows={castOfSheet(sheet, planned)}
      isFixed={({ id }) => planned.some((member) => member.id === id)}
      onChange={(change, field) =>
        editSheet(
          (current) => {
            const known = plannedCast(current)
            return { ...current, cast: castToKeep(change(castOfSheet(current, known)), known) }
          },
          { field: field && `cast:${field}` },
        )
      }
    />
  )
}
