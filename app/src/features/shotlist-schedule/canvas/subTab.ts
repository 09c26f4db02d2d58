import { floorPlanNodes } from '@/data/records/floorPlanNodes'
import type { SubTab } from '../subTabs'

export const subTab: SubTab = {
  id: 'floorplan',
  order: 50,
  titleKey: 'plan.title',
  title: 'Floor Plan',
  needs: [floorPlanNodes],
  load: () => import('./FloorPlanView'),
}
