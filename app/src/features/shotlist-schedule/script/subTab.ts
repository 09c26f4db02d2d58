/*
 * Describes the script tab as data and imports its view on demand.
 */
import type { SubTab } from '../subTabs'

export const subTab: SubTab = {
  id: 'script',
  tour: 'episodes-workflow',
  order: 10,
  titleKey: 'script.title',
  title: 'Script',
  hasScenes: true,
  load: () => import('./ScriptTab'),
}
