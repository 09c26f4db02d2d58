import { CameraOff } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { Button } from '../Button'

interface CameraPermissionPanelProps {
  onImport: () => void
  onCancel: () => void
}

/** Stands in place of the picture where there is no camera, or none that may be used. */
export function CameraPermissionPanel({ onImport, onCancel }: CameraPermissionPanelProps) {
  const { t } = useTranslation()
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
      <Button onClick={onCancel}>{t('documentScanner.actions.cancel', 'Cancel')}</Button>
    </section>
  )
}
