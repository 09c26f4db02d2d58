import type { SubTab } from '../subTabs'

export const subTab: SubTab = {
  id: 'schedule',
  order: 60,
  titleKey: 'preproduction.schedule.title',
  title: 'Schedule',
  load: () => import('./ShotScheduleView'),
}
