import { getRecords, subscribeToRecords } from '@/core/records'
import { sharedProjects } from '@/data/records/sharedProjects'

/** Messages reach people on any page. Nothing of it loads for those who share no project. */
export default function listenForMessages(): void {
  const load = () => void import('./followMessages').then((module) => module.followAllMessages())
  subscribeToRecords([sharedProjects.key], load)
  if (getRecords(sharedProjects).length) load()
}
