import type { Project } from '@/types'
import { type MovedDays, movedShootingDays, withMovedDate } from './moveShootingDays'

type Sides = [mine: Project, theirs: Project]

/**
 * One side has moved shooting days while the other, which did not know of it, said something of them: that goes where
 * its day is now, and to no other one that has its number.
 */
export function keepDaysTogether(mine: Project, theirs: Project, common: Project | undefined): Sides {
  if (!common) return [mine, theirs]
  const movedIn = (side: Project) => {
    const moved = movedShootingDays(common, side)
    return moved?.isRenumbered ? moved : null
  }
  const here = movedIn(mine)
  const there = movedIn(theirs)
  if (here && there) return [mine, theirs]
  if (there) return follow(mine, theirs, common, there)
  return here ? (follow(theirs, mine, common, here).reverse() as Sides) : [mine, theirs]
}

const timesOf = ({ settings }: Project): Readonly<Record<string, string>> => settings?.dayCallTimes ?? {}

function follow(side: Project, mover: Project, common: Project, moved: MovedDays): Sides {
  const old = timesOf(common)
  const now = timesOf(mover)
  const its = timesOf(side)
  const numberOf = (day: string) => moved.numberOf(Number(day))
  const said = Object.keys({ ...old, ...its }).filter((day) => its[day] !== old[day])
  const withSaid = (project: Project, times: typeof old, days: readonly string[]): Project => {
    if (!days.length) return project
    const dayCallTimes: Record<string, string> = { ...times }
    for (const day of days) {
      const time = its[day]
      if (time === undefined) delete dayCallTimes[numberOf(day)]
      else dayCallTimes[numberOf(day)] = time
    }
    return { ...project, settings: { ...project.settings, dayCallTimes } }
  }
  const known = new Set(common.callSheets?.map(({ id }) => id))
  const callSheets = side.callSheets?.map((sheet) =>
    known.has(sheet.id) ? sheet : withMovedDate(sheet, moved),
  )
  // To take a time along is not to set one: nobody has to decide between the two.
  const undisputed = said.filter((day) => now[numberOf(day)] === old[day])
  return [
    { ...withSaid(side, old, said), ...(callSheets && { callSheets }) },
    withSaid(mover, now, undisputed),
  ]
}
