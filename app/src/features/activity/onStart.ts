import { getRecords, subscribeToChanges } from '@/core/records'
import { projects } from '@/data/records/projects'
import { sharedProjects } from '@/data/records/sharedProjects'
import { featureFlags } from '@/shared/services/config'

/** Nothing of it loads for people who share no project. */
export default function listenForEdits(): void {
  if (!featureFlags.activityFeed) return
  subscribeToChanges((changes, step) => {
    const edits = changes.filter(({ key }) => key === projects.key)
    if (edits.length && getRecords(sharedProjects).length)
      void import('./noteEdits').then(({ noteEdits }) => noteEdits(edits, step.received))
  })
}
