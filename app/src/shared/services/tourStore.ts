import { createStore } from 'zustand'

interface Tours {
  /** The tour of the page that is open, for menus that offer it. */
  offered: string | null
  /** The one that runs. It may be asked for before what shows it has loaded. */
  running: string | null
}

export const tourStore = createStore<Tours>(() => ({ offered: null, running: null }))

export const startTour = (id: string): void => tourStore.setState({ running: id })
