import { createStore } from 'zustand/vanilla'

/** The browser's own question whether to install; it may be asked once. */
export interface InstallPromptEvent extends Event {
  prompt: () => Promise<void>
  userChoice: Promise<{ outcome: 'accepted' | 'dismissed' }>
}

export const installPromptStore = createStore<{ event: InstallPromptEvent | null; isInstalled: boolean }>(
  () => ({ event: null, isInstalled: false }),
)

/** Browsers hand the question over once, soon after the start, whether a screen wants it or not. */
export function captureInstallPrompt(): void {
  window.addEventListener('beforeinstallprompt', (event) => {
    event.preventDefault()
    installPromptStore.setState({ event: event as InstallPromptEvent })
  })
  window.addEventListener('appinstalled', () =>
    installPromptStore.setState({ event: null, isInstalled: true }),
  )
}
