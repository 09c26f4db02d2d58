import { useCharacters } from '@/core/preproduction'
import { castOfSheet, castToKeep, datesOf, isLeftBehind, snapshotOf } from '@/data/call-sheets'
import { findCastUnavailability } from '@/data/preproduction/schedule'
import type { CallSheet, SheetCastMember } from '@/data/records/project-sections/callSheets'
import { useTranslation } from '@/i18n'
import { Notice } from '@/shared/components'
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
  const { project, sheet, editSheet } = props
  const planned = plannedCast(sheet)
  const characters = useCharacters(project.id)
  const isShown = (row: SheetCastMember) => !isLeftBehind(row, characters)
  const rows = castOfSheet(sheet, planned).filter(isShown)
  const away = rows.flatMap(({ id, name, actor }) => {
    const character = characters.find((one) => one.id === id)
    const isAway = character && datesOf(sheet).some((date) => findCastUnavailability(character, date).length)
    return isAway ? [actor || name || character.name] : []
  })
  return (
    <>
      {away.length > 0 && (
        <Notice tone="warning">
          {t('callSheet.cast.away', 'Can’t come that day: {names}', { names: away.join(', ') })}
        </Notice>
      )}
      <RowsEditor
        isForm
        fields={fields}
        addLabel={t('callSheet.cast.add', 'Add role')}
        rows={rows}
        isFixed={({ id }) => planned.some((member) => member.id === id)}
        onChange={(change, field) =>
          editSheet(
            (current) => {
              const known = plannedCast(current)
              const all = castOfSheet(current, known)
              const hidden = all.filter((row) => !isShown(row))
              return { ...current, cast: castToKeep([...change(all.filter(isShown)), ...hidden], known) }
            },
            { field: field && `cast:${field}` },
          )
        }
      />
    </>
  )
}
