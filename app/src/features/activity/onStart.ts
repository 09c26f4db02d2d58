import { getPastSteps, getRecords, subscribeToChanges } from '@/core/records'
import type { Changes } from '@/data/changes'
import { projects } from '@/data/records/projects'
import { sharedProjects } from '@/data/records/sharedProjects'
import { featureFlags } from '@/shared/services/config'

/** Loads the activity only for people who share projects. */
export default function listenForEdits(): void {
  if (!featureFlags.activityFeed) return
  const load = () => import('./noteEdits')
  const note = (changes: Changes, isReceived?: boolean) => {
    const edits = changes.filter(({ key }) => key === projects.key)
    if (edits.length && getRecords(sharedProjects).length)
      void load().then(({ noteEdits }) => noteEdits(edits, isReceived))
  }
  // An edit may come without a network, or right before a reload: neither leaves time to load this.
  const prepare = () => getRecords(sharedProjects).length && void load()
  prepare()
  // Whoever was quick has edited the project before this began.
  for (const { changes } of getPastSteps()) note(changes)
  subscribeToChanges((changes, { received }) => {
    if (changes.some(({ key }) => key === sharedProjects.key)) prepare()
    note(changes, received)
  })
}
