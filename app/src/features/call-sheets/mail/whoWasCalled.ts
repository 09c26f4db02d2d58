import { daysOfPaper } from '@/data/call-sheets'
import { plainEmail } from '@/data/contacts'
import type { CallSheet } from '@/data/records/project-sections/callSheets'
import type { CrewMember } from '@/types'
import { reachableCrew } from './reachableCrew'

const addressesOf = (people: readonly CrewMember[]): ReadonlySet<string> =>
  new Set(reachableCrew(people).map(({ email }) => plainEmail(email)))

/**
 * Who has an older paper of a sheet by mail when it is published again: those who still work on its days, and those who
 * don't and would come all the same. Nobody is called off twice.
 */
export function whoWasCalled(published: CallSheet['published'], people: readonly CrewMember[]) {
  const { mailedTo = [], called = [], calledOff = [] } = published ?? {}
  const working = addressesOf(people)
  const known = new Set(calledOff.filter((email) => mailedTo.includes(email)))
  const all = [...new Set([...called, ...calledOff, ...mailedTo])].filter((email) => !known.has(email))
  const isWorking = (email: string) => working.has(plainEmail(email))
  return { called: all.filter(isWorking), calledOff: all.filter((email) => !isWorking(email)) }
}

/**
 * For which days people have a paper of a sheet by mail when it is published again: also that of an earlier move, as long as
 * somebody hasn't heard of it.
 */
export function daysCalledFor(published: CallSheet['published']): string[] {
  if (!published) return []
  const { mailedTo = [], called = [], calledOff = [], calledFor = [] } = published
  const isKnown = [...called, ...calledOff].every((email) => mailedTo.includes(email))
  const earlier = isKnown ? [] : calledFor
  return [...new Set([...earlier, ...(mailedTo.length ? daysOfPaper(published) : [])])].sort()
}

/** Those people with their names, as far as the crew still has them. */
export function crewCalledOff(
  calledOff: readonly string[],
  people: readonly CrewMember[],
  everybody: readonly CrewMember[],
): CrewMember[] {
  const working = addressesOf(people)
  const gone = new Set(calledOff.map(plainEmail).filter((email) => !working.has(email)))
  return reachableCrew([
    ...everybody,
    ...calledOff.map((email) => ({ id: email, name: email, email })),
  ]).filter(({ email }) => gone.has(plainEmail(email)))
}
