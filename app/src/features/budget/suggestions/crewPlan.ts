import { roundMoney } from '@common/money'
import { dayNumber, toDay } from '@common/wallTime'
import { computeCrewAutoSource, computeTempCrewAutoSource, type SubItem, sumOf } from '@/data/budget'
import { shownPeriods } from '@/data/calendar'
import type { AgreedSum } from '@/data/contracts'
import { bookedDays, listShootingDays, workDaysOf } from '@/data/projects'
import type { CrewMember, Project, TemporaryCrewMember } from '@/types'

/** The days beside the shoot on which contracts pay the crew: preparation and return, and journeys apart. */
function daysAroundShoot(project: Project, shooting: readonly number[]) {
  const periods = shownPeriods(project)
  const daysOf = (types: readonly string[], besides: readonly number[]) => {
    const days = periods.flatMap((period) => (types.includes(period.type) ? period.days : []))
    return [...new Set(days)].filter((day) => !besides.includes(day))
  }
  const around = daysOf(['prep', 'return'], shooting)
  return { around, journeys: daysOf(['travel'], [...shooting, ...around]) }
}

/** Somebody who comes for some days, with those on which they work. */
function withWorkDays(project: Project, member: TemporaryCrewMember): TemporaryCrewMember {
  if (!member.unavailablePeriods?.length || !bookedDays(member).length) return member
  return { ...member, dateMode: 'specific', specificDates: workDaysOf(project, member, []).map(toDay) }
}

export const totalOfItems = (items: readonly SubItem[]): number =>
  roundMoney(sumOf(items.map(({ value }) => value)))

/** What people cost as planned: by their day rates, or by the sums on which their contracts agree. */
export function planCrew(project: Project, agreed: ReadonlyMap<string, AgreedSum> = new Map()) {
  const { crew = [], temporaryCrew = [] } = project
  const withAgreedRate = <Member extends CrewMember>(member: Member): Member => {
    const sum = agreed.get(member.id)
    return sum ? { ...member, dayRate: sum.isDaily ? sum.amount : 0 } : member
  }
  // Nobody is paid for days on which they are away: contracts leave them out, too.
  const ratesOn = (days: readonly number[], journeys: readonly number[] = []) =>
    crew.flatMap(
      (member) =>
        computeCrewAutoSource({
          crew: [withAgreedRate(member)],
          // By their contracts lump sums have the journeys in them, also those for each day.
          rentalDays: workDaysOf(project, member, agreed.has(member.id) ? days : [...days, ...journeys])
            .length,
        }).items,
    )
  const shooting = listShootingDays(project).map(dayNumber)
  const { around, journeys } = daysAroundShoot(project, shooting)
  const rates = ratesOn(shooting)
  const temporary = computeTempCrewAutoSource({
    temporaryCrew: temporaryCrew.map((member) => withWorkDays(project, withAgreedRate(member))),
    rentalDays: shooting.length,
  })
  // One sum for the whole job has preparation and return in it.
  const sums = [...crew, ...temporaryCrew].flatMap((member) => {
    const sum = agreed.get(member.id)
    return sum && !sum.isDaily ? { ...member, dayRate: sum.amount } : []
  })
  const isPaid = ({ isOwnLabour }: { isOwnLabour: boolean }) => !isOwnLabour
  return {
    hasOwnLabour: !rates.every(isPaid),
    rates: [...rates.filter(isPaid), ...temporary.items],
    sums: computeCrewAutoSource({ crew: sums, rentalDays: 1 }).items.filter(isPaid),
    around: { days: around.length + journeys.length, rates: ratesOn(around, journeys).filter(isPaid) },
  }
}
