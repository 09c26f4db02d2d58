import { record, rowsOf, texts, withFields } from '@/shared/utils/shape'
import { projectSection } from '../../recordSection'

/** A column that a project adds to its shots; their values are in `custom_fields`. */
export interface ShotColumn {
  id: string
  name: string
}

/** How a project shows its shot list. */
export interface ShotListSetup {
  columns?: ShotColumn[]
  /** Columns of the shot list that this project doesn't need. */
  hidden?: string[]
}

declare module '@/types/project' {
  interface ProjectSections {
    shotList?: ShotListSetup
  }
}

export const shotList = projectSection('shotList', {
  inTemplates: true,
  read: (stored): ShotListSetup => {
    const setup: ShotListSetup = record(stored)
    return withFields(setup, {
      ...('columns' in setup && { columns: rowsOf<ShotColumn>(setup.columns) }),
      ...('hidden' in setup && { hidden: texts(setup.hidden) }),
    })
  },
})
