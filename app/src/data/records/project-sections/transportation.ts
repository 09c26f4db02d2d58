import type { TransportLeg } from '@/types'
import { list } from '../../normalizers/shape'
import { projectSection } from '../../recordSection'

declare module '@/types/project' {
  interface ProjectSections {
    transportation?: TransportLeg[]
  }
}

export const transportation = projectSection('transportation', {
  read: list<TransportLeg>,
  empty: () => [],
  toldToMembers: true,
})
