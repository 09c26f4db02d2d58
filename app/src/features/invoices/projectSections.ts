/*
 * Adds the invoices to a project's budget tab and imports their component on demand.
 */
import { invoices } from '@/data/records/invoices'
import type { ProjectTabSection } from '@/shared/contexts/registries'

export const projectTabSections: ProjectTabSection[] = [
  { id: 'invoices', tab: 'budget', order: 30, needs: [invoices], load: () => import('./ProjectInvoices') },
]
