/*
 * Shows either a spinner, while chosen pictures are worked on, or the request for camera access
 * with ways to go on without it. It keeps no state: the caller decides by `isBusy` and gets the
 * clicks.
 */
import { CameraOff } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { Button } from '../Button'
import { Spinner } from '../Spinner'

interface CameraPermissionPanelProps {
  /** Chosen pictures are being put away. */
  isBusy: boolean
  /**
   * Runs within the click itself. The caller may thus open a file picker, which browsers allow
   * only upon a user's action.
   */
  onImport: () => void
  onCancel: () => void
  /** Further buttons. */
  children?: ReactNode
}

/** Stands in place of the picture where there is no camera, or none that may be used. */
export function CameraPermissionPanel({ isBusy, onImport, onCancel, children }: CameraPermissionPanelProps) {
  const { t } = useTranslation()
  // Without this branch the request for the camera would stay while pictures are being worked on.
  // The buttons and `children` are gone for that time.
  if (isBusy) {
    return (
      <section className="scanner-refused">
        <Spinner />
        <p role="status">{t('documentScanner.status.taken', 'Cutting out the paper')}</p>
      </section>
    )
  }
  return (
    <section className="scanner-refused">
      <CameraOff aria-hidden="true" />
      <h2>{t('documentScanner.permission.title', 'Camera access needed')}</h2>
      <p className="secondary">
        {t(
          'documentScanner.permission.denied',
          'Allow the camera for this page in your browser, or choose a picture that you have.',
        )}
      </p>
      <Button variant="primary" onClick={onImport}>
        {t('documentScanner.permission.continueWithGallery', 'Continue with gallery only')}
      </Button>
      {children}
      <Button onClick={onCancel}>{t('documentScanner.actions.cancel', 'Cancel')}</Button>
    </section>
  )
}
