import { createStore } from 'zustand/vanilla'

/** How many shared files wait for their place; the frame of every page shows the way to them. */
export const inboxState = createStore<{ waiting: number }>(() => ({ waiting: 0 }))
