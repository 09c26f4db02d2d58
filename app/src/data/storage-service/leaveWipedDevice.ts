import { closeAllDatabases } from '@/shared/services/storageNames'
import { markFactoryReset } from './constants'

const reloadDelayMs = 1000
const otherTabsDelayMs = 8000

/** Loads the page past every cached copy. */
export function reload(delayMs = reloadDelayMs) {
  setTimeout(() => {
    const address = new URL(window.location.href)
    address.searchParams.set('reset', String(Date.now()))
    window.location.replace(address)
  }, delayMs)
}

/** Leaves a page whose device another tab wipes: its state is gone, and must not be written back. */
export function leaveWipedDevice(): void {
  markFactoryReset(true)
  try {
    sessionStorage.clear() // what was typed here, and who is signed in until this tab closes
  } catch {
    // Blocked storage holds nothing.
  }
  closeAllDatabases().catch(() => {}) // they also give way by themselves
  reload(otherTabsDelayMs)
}
