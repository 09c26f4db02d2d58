/*
 * Describes the location tab, whose view is imported when load runs.
 */
import type { SubTab } from '../subTabs'

export const subTab: SubTab = {
  id: 'location',
  order: 70,
  titleKey: 'locations.title',
  title: 'Location',
  load: () => import('./LocationView'),
}
