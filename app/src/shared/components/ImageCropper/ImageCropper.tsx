import './ImageCropper.css'
import { RotateCw } from 'lucide-react'
import { useEffect, useState } from 'react'
import Cropper, { type Area } from 'react-easy-crop'
import { useTranslation } from '@/i18n'
import { useFileFailure } from '@/shared/hooks/storage/useFileFailure'
import { Button } from '../Button'
import { Dialog } from '../Dialog'
import { InlineErrorMessage } from '../InlineErrorMessage'
import { cropImageToWebp } from './cropImageToWebp'

interface ImageCropperProps {
  image: Blob
  /** The width divided by the height; 1 for a square. */
  aspect?: number
  /** Shows the part as a circle, as pictures of people are. */
  isRound?: boolean
  /** The longest side of the result, in pixels. */
  maxEdge?: number
  title?: string
  /** Gets the chosen part. The dialog waits for it, and shows why it failed. */
  onCropped: (picture: Blob) => Promise<unknown> | unknown
  onClose: () => void
}

const whole: Area = { x: 0, y: 0, width: 100, height: 100 }

/** Chooses a part of a picture: drag it, zoom with two fingers, the wheel or the slider, and turn it by quarters. */
export function ImageCropper({
  image,
  aspect = 1,
  isRound = false,
  maxEdge = 512,
  title,
  onCropped,
  onClose,
}: ImageCropperProps) {
  const { t } = useTranslation()
  const explain = useFileFailure()
  const [address, setAddress] = useState<string>()
  const [crop, setCrop] = useState({ x: 0, y: 0 })
  const [zoom, setZoom] = useState(1)
  const [rotation, setRotation] = useState(0)
  const [area, setArea] = useState(whole)
  const [isBusy, setIsBusy] = useState(false)
  const [hasFailed, setHasFailed] = useState(false)
  useEffect(() => {
    const url = URL.createObjectURL(image)
    setAddress(url)
    return () => URL.revokeObjectURL(url)
  }, [image])

  const save = async () => {
    setIsBusy(true)
    setHasFailed(false)
    try {
      await onCropped(await cropImageToWebp(image, area, maxEdge, rotation))
      onClose()
    } catch {
      setHasFailed(true) // The caller has reported why it failed.
    } finally {
      setIsBusy(false)
    }
  }

  return (
    <Dialog
      isOpen
      onClose={() => !isBusy && onClose()}
      onSubmit={() => void save()}
      keepOpenOutside
      width={480}
      title={title ?? t('imageCropper.title', 'Choose the part to show')}
      actions={
        <>
          <Button onClick={onClose} disabled={isBusy}>
            {t('ui.cancel', 'Cancel')}
          </Button>
          <Button type="submit" variant="primary" busy={isBusy}>
            {t('imageCropper.use', 'Use picture')}
          </Button>
        </>
      }
    >
      <div className="image-cropper">
        {address && (
          <Cropper
            image={address}
            crop={crop}
            zoom={zoom}
            rotation={rotation}
            aspect={aspect}
            cropShape={isRound ? 'round' : 'rect'}
            showGrid={!isRound}
            onCropChange={setCrop}
            onZoomChange={setZoom}
            onCropComplete={setArea}
          />
        )}
      </div>
      <div className="image-cropper-tools">
        <label>
          {t('imageCropper.zoom', 'Size')}
          <input
            type="range"
            min={1}
            max={3}
            step={0.02}
            value={zoom}
            onChange={(event) => setZoom(Number(event.target.value))}
          />
        </label>
        <Button icon={RotateCw} onClick={() => setRotation((rotation + 90) % 360)}>
          {t('imageCropper.turn', 'Turn')}
        </Button>
      </div>
      {hasFailed && (
        <InlineErrorMessage
          message={explain(
            t('imageCropper.failed', 'The picture could not be saved. Try again, or take another one.'),
          )}
        />
      )}
    </Dialog>
  )
}
