import { getRecords, subscribeToChanges } from '@/core/records'
import { projects } from '@/data/records/projects'
import { sharedProjects } from '@/data/records/sharedProjects'
import { featureFlags } from '@/shared/services/config'

/** Loads the activity only for people who share projects. */
export default function listenForEdits(): void {
  if (!featureFlags.activityFeed) return
  const load = () => import('./noteEdits')
  if (getRecords(sharedProjects).length) void load() // the first edit may come without a network
  subscribeToChanges((changes, step) => {
    const edits = changes.filter(({ key }) => key === projects.key)
    if (edits.length && getRecords(sharedProjects).length)
      void load().then(({ noteEdits }) => noteEdits(edits, step.received))
  })
}
