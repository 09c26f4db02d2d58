import { list } from '@/shared/utils/shape'
import type { TransportLeg } from '@/types'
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
