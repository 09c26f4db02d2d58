import { subscribeToChanges } from '@/core/records'
import { projects } from '@/data/records/projects'
import { featureFlags } from '@/shared/services/config'

/** Nothing of it loads before somebody edits a project. */
export default function listenForEdits(): void {
  if (!featureFlags.activityFeed) return
  subscribeToChanges((changes, step) => {
    const edits = changes.filter(({ key }) => key === projects.key)
    if (edits.length) void import('./noteEdits').then(({ noteEdits }) => noteEdits(edits, step.received))
  })
}
