import { subscribeToReturnLists } from '@/data/checklists'
import { storageService } from '../boot/loadAppState'

/** What came back of a shoot is no part of the state, whose changes are backed up by themselves. */
export default function backUpReturnLists(): void {
  subscribeToReturnLists(storageService.backUpSoon)
}
