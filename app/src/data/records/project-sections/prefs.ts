import { record } from '@/shared/utils/shape'
import { projectSection } from '../../recordSection'

declare module '@/types/project' {
  interface ProjectSections {
    /** What people prefer in this project alone. */
    prefs?: Readonly<Record<string, unknown>>
  }
}

export const prefs = projectSection('prefs', { read: record, empty: () => ({}) })
