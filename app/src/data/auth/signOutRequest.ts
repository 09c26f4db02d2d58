import { createStore } from 'zustand/vanilla'

/** Whether somebody wants to sign out. The dialog that asks what becomes of their data may still be on its way. */
export const signOutRequest = createStore<{ isOpen: boolean }>(() => ({ isOpen: false }))

export const askToSignOut = (): void => signOutRequest.setState({ isOpen: true })
