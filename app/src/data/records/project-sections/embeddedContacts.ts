/*
 * Types a project's embedded contacts and registers them as a section under the template key
 * "crew".
 */
import type { EmbeddedContact } from '../../normalizers/embeddedContacts'
import { projectSection } from '../../recordSection'

declare module '@/types/project' {
  interface ProjectSections {
    embeddedContacts?: EmbeddedContact[]
  }
}

export const embeddedContacts = projectSection('embeddedContacts', { inTemplates: 'crew' })
