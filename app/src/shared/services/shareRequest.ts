import { createStore } from 'zustand/vanilla'

/** The project whose sharing somebody wants to see or change. The dialog may load only after they asked. */
export const shareRequest = createStore<string | null>(() => null)

export const openSharing = (projectId: string): void => shareRequest.setState(projectId, true)
