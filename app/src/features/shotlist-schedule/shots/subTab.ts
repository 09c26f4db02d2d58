/*
 * Describes the shot list tab, whose view loads once `load` is called.
 */
import type { SubTab } from '../subTabs'

export const subTab: SubTab = {
  id: 'shotlist',
  order: 40,
  titleKey: 'preproduction.shots.title',
  title: 'Shot List',
  hasScenes: true,
  load: () => import('./ShotListView'),
}
