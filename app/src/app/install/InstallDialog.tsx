/*
 * Explains how to install the app in the browser at hand: by a button where the caller can start
 * the installation, by numbered steps in Safari, else by a hint at the browser's menu. It detects
 * nothing itself; the flags and callbacks from the caller decide what is shown. The link to the
 * Android package is independent of these cases and can appear beside them.
 */
import { useRef } from 'react'
import { useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'

interface InstallDialogProps {
  isOpen: boolean
  onClose: () => void
  /** Missing where the browser leaves the installation to its own menu. */
  onInstall?: () => Promise<void>
  /** Asks for good not to be offered again. */
  onNever: () => void
  /**
   * Wins over `isMacSafari` should both be set, because the steps for the Mac are the other branch
   * of this flag.
   */
  isIosSafari: boolean
  isMacSafari: boolean
  isAndroidWeb: boolean
  /**
   * Read only when `isAndroidWeb` is set.
   */
  androidApkUrl: string
}

export function InstallDialog({
  isOpen,
  onClose,
  onInstall,
  onNever,
  isIosSafari,
  isMacSafari,
  isAndroidWeb,
  androidApkUrl,
}: InstallDialogProps) {
  const { t } = useTranslation()
  // Shared by the dialog and its main button, so that focus begins there and not on "Don't offer
  // again", which comes first in the row.
  const primary = useRef<HTMLButtonElement>(null)
  // Both Safaris share the first and the last step, about carrying the data over, and both leave
  // out the hint at the menu. Only the steps in between differ: three on iOS, making five in all,
  // and two on the Mac, making four.
  const isSafari = isIosSafari || isMacSafari
  // With `onInstall` the main button starts the installation and leaves closing to the caller;
  // without it the same button reads "Got it" and just closes.
  return (
    <Dialog
      isOpen={isOpen}
      onClose={onClose}
      initialFocus={primary}
      title={t('install.title', 'Install Kelvora')}
      description={t(
        'install.description',
        'It opens like any other app, without a network too, and the device keeps your data when room runs short.',
      )}
      actions={
        <>
          <Button variant="quiet" onClick={onNever}>
            {t('install.never', "Don't offer again")}
          </Button>
          <Button variant="primary" ref={primary} onClick={onInstall ? () => void onInstall() : onClose}>
            {onInstall ? t('install.install', 'Install') : t('install.understood', 'Got it')}
          </Button>
        </>
      }
    >
      {isSafari && (
        <ol className="mt-3 grid list-decimal gap-2 pl-5">
          <li>
            {t(
              'install.safari.take',
              'The installed app begins empty. First save a backup under Settings, "Backup & Data", or use an account.',
            )}
          </li>
          {isIosSafari ? (
            <>
              <li>{t('install.ios.share', 'Tap the Share button of Safari.')}</li>
              <li>{t('install.ios.add', 'Choose "Add to Home Screen".')}</li>
              <li>
                {t('install.ios.confirm', 'Tap "Add", and open Kelvora from the Home Screen from now on.')}
              </li>
            </>
          ) : (
            <>
              <li>{t('install.mac.add', 'Choose "File", then "Add to Dock".')}</li>
              <li>{t('install.mac.confirm', 'Press "Add", and open Kelvora from the Dock from now on.')}</li>
            </>
          )}
          <li>{t('install.safari.bring', 'Open the backup there in the same place, or sign in.')}</li>
        </ol>
      )}
      {!onInstall && !isSafari && (
        <p className="mt-3">{t('install.menu', 'Choose "Install Kelvora" in your browser\'s menu.')}</p>
      )}
      {isAndroidWeb && (
        <p className="mt-3">
          <a className="text-brand-text underline" href={androidApkUrl} download>
            {t('install.androidPackage', 'Download the Android app')}
          </a>
        </p>
      )}
    </Dialog>
  )
}
