import { createStore } from 'zustand/vanilla'
import { getSetting, setSetting } from '@/shared/services/settings'

const key = 'accounting.company'

function readChosen(): string | null {
  try {
    return sessionStorage.getItem(key) ?? getSetting<string | null>(key, null)
  } catch {
    return null // Blocked storage: the default company.
  }
}

/** The company whose books are open. Each window has its own, so that nobody changes the books of another one. */
export const chosenCompany = createStore<{ id: string | null }>(() => ({ id: readChosen() }))

export function chooseCompany(id: string): void {
  chosenCompany.setState({ id })
  setSetting(key, id) // Windows that open next begin with this company.
  try {
    sessionStorage.setItem(key, id)
  } catch {
    // The choice then holds until the page is loaded anew.
  }
}
