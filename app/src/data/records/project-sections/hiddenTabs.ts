import { texts } from '@/shared/utils/shape'
import { projectSection } from '../../recordSection'

declare module '@/types/project' {
  interface ProjectSections {
    /** Ids of the workspace tabs that this project does not need. */
    hiddenTabs?: string[]
  }
}

export const hiddenTabs = projectSection('hiddenTabs', { read: texts, inTemplates: true })
