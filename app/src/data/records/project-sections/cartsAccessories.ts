/*
 * Declares the project section that holds an array of carts, read through `rowsOf`.
 */
import { rowsOf } from '@/shared/utils/shape'
import type { ProjectCart } from '@/types'
import { projectSection } from '../../recordSection'

declare module '@/types/project' {
  interface ProjectSections {
    cartsAccessories?: ProjectCart[]
  }
}

export const cartsAccessories = projectSection('cartsAccessories', {
  read: rowsOf<ProjectCart>,
  // A function, so each call builds a fresh array.
  empty: () => [],
  inTemplates: true,
  toldToMembers: true,
})
