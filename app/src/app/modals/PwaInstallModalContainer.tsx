/*
 * Offers to install the app, at most once per mount, and holds the dialog for it. A timer starts
 * when the app becomes installable; at its end `offer` looks for a project and an earlier refusal,
 * then shows a toast whose button opens the dialog. The event 'pwa-install:open' opens the same
 * dialog without any of these checks.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { useStore } from 'zustand'
import { getAppState } from '@/core/state'
import { getCurrentUid } from '@/data/auth'
import { useTranslation } from '@/i18n'
import { dismissForGood, isDismissed } from '@/shared/hooks/device/installDismissal'
import { usePwaInstall } from '@/shared/hooks/device/usePwaInstall'
import { eventBus } from '@/shared/services/eventBus'
import { installPromptStore } from '@/shared/services/installPrompt'
import { showToast } from '@/shared/services/showToast'
import { InstallDialog } from '../install/InstallDialog'

/** Somebody who has worked for this long and has a project will come back. */
const offerAfter = 3 * 60_000

export default function PwaInstallModalContainer() {
  const { t } = useTranslation()
  const install = usePwaInstall()
  const { isInstallable, openModal } = install
  // Without a kept prompt event the dialog gets no `onInstall`.
  const canPrompt = useStore(installPromptStore, ({ event }) => event !== null)
  const [hasOffered, setHasOffered] = useState(false)

  // An effect event sees the latest props and state when the timer ends, yet stays out of the
  // effect's dependencies, so a render doesn't start the three minutes anew.
  const offer = useEffectEvent(async () => {
    if (!getAppState().projects.length || (await isDismissed())) return
    // Set only once the toast is certain: a return above leaves it false.
    setHasOffered(true)
    const isSafari = install.isIosSafariInstall || install.isMacSafariInstall
    showToast({
      message:
        isSafari && !getCurrentUid()
          ? t(
              'install.forgetful',
              'Safari deletes what you plan here when you don’t open Kelvora for a week. Install it, or use an account.',
            )
          : t('install.offer', 'Install Kelvora, and it opens without a network and keeps your data safe.'),
      duration: 12_000,
      action: { label: t('install.install', 'Install'), onClick: openModal },
    })
  })

  useEffect(() => eventBus.subscribe('pwa-install:open', openModal), [openModal])
  useEffect(() => {
    // After an offer this ends the matter, even if `isInstallable` changes again.
    if (!isInstallable || hasOffered) return
    const timer = setTimeout(() => void offer(), offerAfter)
    return () => clearTimeout(timer)
  }, [isInstallable, hasOffered])

  return (
    <InstallDialog
      isOpen={install.isModalOpen}
      onClose={install.closeModal}
      onInstall={canPrompt ? install.promptInstall : undefined}
      onNever={() => {
        dismissForGood()
        install.closeModal()
      }}
      isIosSafari={install.isIosSafariInstall}
      isMacSafari={install.isMacSafariInstall}
      isAndroidWeb={install.isAndroidWebInstall}
      androidApkUrl={install.androidApkUrl}
    />
  )
}
