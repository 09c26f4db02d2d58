import { Camera, CameraOff, ScanLine } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useTranslation } from '@/i18n'
import { IconButton, TextField } from '@/shared/components'
import { CodeCamera } from '@/shared/components/CodeCamera'
import { isComposing } from '@/shared/utils/isComposing'
import './ScanField.css'

interface ScanFieldProps {
  /** Says what the last code did. */
  message: { text: string; isFault: boolean } | null
  onCode: (code: string) => void
  /** Offers what can be done about a fault. */
  children?: ReactNode
}

/** Takes codes from the camera, or serial numbers that somebody types. Hand scanners need no field. */
export function ScanField({ message, onCode, children }: ScanFieldProps) {
  const { t } = useTranslation()
  const [typed, setTyped] = useState('')
  const [isFilming, setIsFilming] = useState(false)
  const camera = isFilming
    ? t('handover.cameraOff', 'Stop the camera')
    : t('handover.camera', 'Use the camera')
  return (
    <div className="note-scan">
      <div className="line">
        <TextField
          aria-label={t('handover.scan', 'Scan a label, or type a serial number')}
          placeholder={t('handover.scanShort', 'Label or serial number')}
          icon={ScanLine}
          value={typed}
          onChange={setTyped}
          onKeyDown={(event) => {
            if (event.key !== 'Enter' || isComposing(event) || !typed.trim()) return
            event.preventDefault()
            onCode(typed)
            setTyped('')
          }}
        />
        <IconButton
          icon={isFilming ? CameraOff : Camera}
          variant="default"
          label={camera}
          onClick={() => setIsFilming(!isFilming)}
        />
      </div>
      {isFilming && <CodeCamera onCode={onCode} />}
      <p role="status" className={message?.isFault ? 'text-warning' : 'secondary'}>
        {message?.text}
      </p>
      {children}
    </div>
  )
}
