import type { Invoice } from '@/data/records/invoices'
import { projects } from '@/data/records/projects'
import { getRecord } from '../records'

/** A draft with its project as that is called now: many are begun before their project has its name. */
export function withProjectName<Draft extends Invoice>(draft: Draft): Draft {
  const { linkedProjectId, customerSnapshot } = draft
  const name = getRecord(projects, linkedProjectId ?? '')?.name
  // A rental has a name of its own.
  if (!name || !customerSnapshot?.projectNameAtCreation) return draft
  return {
    ...draft,
    customerSnapshot: { ...customerSnapshot, projectNameAtCreation: name },
    linkedSourceNameSnapshot: name,
  }
}
