import { useCharacters } from '@/core/preproduction'
import { castOfSheet, datesOf, isLeftBehind, snapshotOf } from '@/data/call-sheets'
import { findCastUnavailability } from '@/data/preproduction/schedule'
import { useTranslation } from '@/i18n'
import { Notice } from '@/shared/components'
import { plannedCast } from './plannedCast'
import type { SectionProps } from './sectionProps'

/** Names the actors whom a sheet calls though they can't come. It stands above the sheet: most publish without opening the cast. */
export function AbsentCast(props: Pick<SectionProps, 'project' | 'sheet' | 'liveData'>) {
  const { t } = useTranslation()
  const { project, sheet } = props
  const characters = useCharacters(project.id)
  const dates = datesOf(sheet)
  const called = castOfSheet(sheet, plannedCast(props, sheet)).filter((row) => !isLeftBehind(row, characters))
  const away = called.flatMap(({ id, name, actor }) => {
    const character = characters.find((one) => one.id === id)
    // Of several days only those on which the role plays. One that nobody has planned is called for all of them.
    const planned = dates.filter((date) => snapshotOf(sheet, date)?.cast?.some((member) => member.id === id))
    const days = planned.length ? planned : dates
    const isAway = character && days.some((date) => findCastUnavailability(character, date).length)
    return isAway ? [actor || name || character.name] : []
  })
  if (!away.length) return null
  return (
    <Notice tone="warning">
      {t('callSheet.cast.away', 'Can’t come that day: {names}', { names: away.join(', ') })}
    </Notice>
  )
}
