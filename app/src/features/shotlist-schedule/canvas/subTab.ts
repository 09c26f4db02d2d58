import type { SubTab } from '../subTabs'

export const subTab: SubTab = {
  id: 'floorplan',
  order: 50,
  titleKey: 'plan.title',
  title: 'Floor Plan',
  load: () => import('./FloorPlanView'),
}
