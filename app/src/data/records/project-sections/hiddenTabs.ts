import { texts } from '@/shared/utils/shape'
import { projectSection } from '../../recordSection'

declare module '@/types/project' {
  interface ProjectSections {
    /** Ids of the workspace tabs that this project does not need. */
    hiddenTabs?: string[]
    /** The same of tabs that came when projects began with few: those that it has. */
    addedTabs?: string[]
  }
}

export const hiddenTabs = projectSection('hiddenTabs', { read: texts, inTemplates: true })
export const addedTabs = projectSection('addedTabs', { read: texts, inTemplates: true })
