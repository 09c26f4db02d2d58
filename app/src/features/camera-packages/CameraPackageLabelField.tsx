import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { TextField } from '@/shared/components'
import './CameraPackageLabelField.css'

interface CameraPackageLabelFieldProps {
  value: string
  /** Called with every keystroke. */
  onChange: (label: string) => void
  readOnly?: boolean
}

/** The package's own label; keeps what somebody types here even if another device changes it meanwhile. */
export function CameraPackageLabelField({ value, onChange, readOnly }: CameraPackageLabelFieldProps) {
  const { t } = useTranslation()
  const [typed, setTyped] = useState<string | null>(null)
  return (
    <TextField
      className="camera-label"
      aria-label={t('cameraPackage.label', 'Label')}
      placeholder={t('cameraPackage.labelPlaceholder', 'e.g., A Cam, B Cam, Drone')}
      value={typed ?? value}
      disabled={readOnly}
      maxLength={80}
      onFocus={() => setTyped(value)}
      onBlur={() => setTyped(null)}
      onChange={(label) => {
        setTyped(label)
        onChange(label)
      }}
    />
  )
}
