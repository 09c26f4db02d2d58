/*
 * Describes the characters tab, whose code is loaded on demand.
 */
import type { SubTab } from '../subTabs'

export const subTab: SubTab = {
  id: 'characters',
  order: 30,
  titleKey: 'cast.title',
  title: 'Characters',
  load: () => import('./CharactersTab'),
}
