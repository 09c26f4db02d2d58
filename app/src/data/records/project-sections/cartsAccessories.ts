import type { ProjectCart } from '@/types'
import { mapRecords, withId, withNames } from '../../normalizers/shape'
import { projectSection } from '../../recordSection'

declare module '@/types/project' {
  interface ProjectSections {
    cartsAccessories?: ProjectCart[]
  }
}

export const cartsAccessories = projectSection('cartsAccessories', {
  read: (stored) => mapRecords<ProjectCart>(withNames(stored), withId),
  empty: () => [],
  inTemplates: true,
})
