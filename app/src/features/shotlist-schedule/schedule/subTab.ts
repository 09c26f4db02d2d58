/*
 * Describes the schedule tab, whose view is imported only when load runs.
 */
import type { SubTab } from '../subTabs'

export const subTab: SubTab = {
  id: 'schedule',
  tour: 'cast-day-spread',
  order: 60,
  titleKey: 'preproduction.schedule.title',
  title: 'Schedule',
  load: () => import('./ShotScheduleView'),
}
