import { useStore } from 'zustand'
import { createStore } from 'zustand/vanilla'

/** Project id to the camera that its tabs show; kept while the application runs. */
const store = createStore<Readonly<Record<string, string>>>(() => ({}))

export const chooseCamera = (projectId: string, packageId: string): void =>
  store.setState({ [projectId]: packageId })

/** The camera that a person looked at last in this project, in whichever tab. */
export const useChosenCamera = (projectId: string): string | undefined =>
  useStore(store, (cameras) => cameras[projectId])
