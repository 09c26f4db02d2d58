import { useCharacters } from '@/core/preproduction'
import { castOfSheet, datesOf, isLeftBehind, isRowOf, snapshotOf } from '@/data/call-sheets'
import { areNamesFitting } from '@/data/contacts'
import { findCastUnavailability } from '@/data/preproduction/schedule'
import type { Character } from '@/data/records/characters'
import type { SheetCastMember } from '@/data/records/project-sections/callSheets'
import { useTranslation } from '@/i18n'
import { Notice } from '@/shared/components'
import { plannedCast } from './plannedCast'
import type { SectionProps } from './sectionProps'

/** Whose absences count for a row: those of the role, or of the actor whom somebody wrote there in place of the planned one. */
function whoIsCalled(
  row: SheetCastMember,
  planned: readonly SheetCastMember[],
  characters: readonly Character[],
): readonly Character[] {
  const plannedActor = planned.find(({ id }) => id === row.id)?.actor
  const writtenActor = row.actor === plannedActor ? undefined : row.actor
  return characters.filter((character) =>
    writtenActor && character.actor
      ? areNamesFitting(character.actor, writtenActor)
      : isRowOf(character)(row),
  )
}

/** Names the actors whom a sheet calls though they can't come. It stands above the sheet: most publish without opening the cast. */
export function AbsentCast(props: Pick<SectionProps, 'project' | 'sheet' | 'liveData'>) {
  const { t } = useTranslation()
  const { project, sheet } = props
  const characters = useCharacters(project.id)
  const dates = datesOf(sheet)
  const planned = plannedCast(props, sheet)
  const called = castOfSheet(sheet, planned).filter((row) => !isLeftBehind(row, characters))
  const away = called.flatMap((row) => {
    // Of several days only those on which the role plays. One that nobody has planned is called for all of them.
    const ofRole = dates.filter((date) => snapshotOf(sheet, date)?.cast?.some(({ id }) => id === row.id))
    const days = ofRole.length ? ofRole : dates
    const absent = whoIsCalled(row, planned, characters).find((character) =>
      days.some((date) => findCastUnavailability(character, date).length),
    )
    return absent ? [row.actor || row.name || absent.name] : []
  })
  if (!away.length) return null
  return (
    <Notice tone="warning">
      {t('callSheet.cast.away', 'Can’t come that day: {names}', { names: away.join(', ') })}
    </Notice>
  )
}
