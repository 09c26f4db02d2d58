import { dayNumber, toDay } from '@common/wallTime'
import { useCallback, useEffect, useState, useSyncExternalStore } from 'react'
import { summaryOf } from '@/data/projects'
import { reportInfo } from '@/shared/services/logger'
import type { Project } from '@/types'
import { subscribeToClock } from '../ui/useNow'
import { useToday } from '../ui/useToday'

type ShootDayNow = typeof import('@/core/data-management/shootingDays').shootDayNow

/** No night shoot is longer. */
const noon = 12

/**
 * The day by which each project counts: in the night after a shooting day still that one, unless the next one follows.
 * What tells how long a night goes on is loaded only in one.
 */
export function useDayOfShoot(projects: readonly Project[]): (project: Project) => string {
  const today = useToday()
  const hour = useSyncExternalStore(subscribeToClock, () => new Date().getHours())
  const [shootDayNow, setShootDayNow] = useState<ShootDayNow>()
  const yesterday = toDay(dayNumber(today) - 1)
  const isInNight = useCallback(
    (project: Project) => {
      const { shootingDays } = summaryOf(project)
      return hour < noon && shootingDays.includes(yesterday) && !shootingDays.includes(today)
    },
    [hour, yesterday, today],
  )
  const isNight = projects.some(isInNight)
  useEffect(() => {
    if (!isNight) return
    import('@/core/data-management/shootingDays').then(
      (days) => setShootDayNow(() => days.shootDayNow),
      (error: unknown) => reportInfo({ message: 'Days change at midnight', error, source: 'useDayOfShoot' }),
    )
  }, [isNight])
  return useCallback(
    (project) =>
      shootDayNow && isInNight(project) ? shootDayNow({ dashboardProjectId: project.id }) : today,
    [shootDayNow, isInNight, today],
  )
}
