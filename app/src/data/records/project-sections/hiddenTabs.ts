import { texts } from '@/shared/utils/shape'
import { projectSection } from '../../recordSection'

declare module '@/types/project' {
  interface ProjectSections {
    /** Ids of the workspace tabs that this project does not need. */
    hiddenTabs?: string[]
    /** Ids of newer tabs, which a project only has once somebody adds them. */
    addedTabs?: string[]
  }
}

export const hiddenTabs = projectSection('hiddenTabs', { read: texts, inTemplates: true })
export const addedTabs = projectSection('addedTabs', { read: texts, inTemplates: true })
