import { toDay } from '@common/wallTime'
import type { Project, TemporaryCrewMember } from '@/types'
import { crewStatusOn, isWorking, temporaryStatusOn } from './crewStatus'
import { bookedDays } from './gearDays'

/**
 * The days since 1970 on which a project has somebody, of those on which anybody works. Who comes for some days only can
 * have others of their own.
 */
export function workDaysOf(
  project: Pick<Project, 'crewSchedule' | 'temporaryCrew'>,
  member: TemporaryCrewMember,
  worked: readonly number[],
): number[] {
  const isTemporary = project.temporaryCrew?.some(({ id }) => id === member.id)
  if (!isTemporary) return worked.filter((day) => isWorking(crewStatusOn(project, member, toDay(day))))
  return [...new Set([...worked, ...bookedDays(member)])].filter((day) =>
    isWorking(temporaryStatusOn(member, toDay(day))),
  )
}
