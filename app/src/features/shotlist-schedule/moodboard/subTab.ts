/*
 * Describes the moodboard tab, whose view is imported when load runs.
 */
import type { SubTab } from '../subTabs'

export const subTab: SubTab = {
  id: 'moodboard',
  order: 20,
  titleKey: 'moodboard.title',
  title: 'Moodboard',
  load: () => import('./MoodboardView'),
}
