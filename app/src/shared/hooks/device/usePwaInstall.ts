import { useStore } from 'zustand'
import { createStore } from 'zustand/vanilla'
import { config } from '@/shared/services/config'
import { installPromptStore } from '@/shared/services/installPrompt'
import { isNativePlatform } from '@/shared/services/native'
import { getAppOrigin } from '@/shared/utils/getAppOrigin'
import { isPublicRoute } from '@/shared/utils/isPublicRoute'
import { dismissForSession } from './installDismissal'

const modalStore = createStore(() => ({ isOpen: false }))
const openModal = () => modalStore.setState({ isOpen: true })

function closeModal(): void {
  dismissForSession()
  modalStore.setState({ isOpen: false })
}

const isRunningInstalled = () =>
  window.matchMedia?.('(display-mode: standalone)').matches === true ||
  (navigator as { standalone?: boolean }).standalone === true

/** Other browsers on iOS cannot install, and those on a Mac ask by themselves; iPads call themselves Macs. */
function findSafari(): 'ios' | 'mac' | null {
  const { userAgent, maxTouchPoints } = navigator
  if (!/Safari/.test(userAgent) || /CriOS|FxiOS|EdgiOS|OPiOS|Chrom/.test(userAgent)) return null
  if (/iP(hone|ad|od)/.test(userAgent)) return 'ios'
  if (!/Macintosh/.test(userAgent)) return null
  return maxTouchPoints > 1 ? 'ios' : 'mac'
}

/** Whether the Android application can be offered: only a public address has its package. */
const hasAndroidPackage = () => /Android/.test(navigator.userAgent) && Boolean(config.publicOrigin)

async function promptInstall(): Promise<void> {
  const { event } = installPromptStore.getState()
  if (!event) return
  installPromptStore.setState({ event: null })
  await event.prompt()
  await event.userChoice
  closeModal()
}

/** Whether and how the application can be installed here, and the dialog that offers it. */
export function usePwaInstall() {
  const { event, isInstalled } = useStore(installPromptStore)
  const { isOpen } = useStore(modalStore)
  const safari = findSafari()
  const isAndroidWebInstall = hasAndroidPackage()
  const isElsewhere = isNativePlatform() || isRunningInstalled() || isPublicRoute(window.location.pathname)
  return {
    isInstallable: !isElsewhere && !isInstalled && (event !== null || safari !== null || isAndroidWebInstall),
    openModal,
    isModalOpen: isOpen,
    closeModal,
    promptInstall,
    isIosSafariInstall: safari === 'ios',
    isMacSafariInstall: safari === 'mac',
    isAndroidWebInstall,
    androidApkUrl: `${getAppOrigin()}/downloads/latest.apk`,
  }
}
