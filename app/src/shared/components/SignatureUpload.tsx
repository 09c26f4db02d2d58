/*
 * Lets somebody draw a signature on a canvas or choose a picture, and passes either on as a data
 * address. The outer component switches between pad and finished picture and checks uploads; the
 * pad turns pointer events into ink. The caller holds the signature itself. Depending on
 * countsStrokes, the ink is handed over after each stroke or only at the press of a button.
 */
import { Eraser, ImageUp, Trash2 } from 'lucide-react'
import { type PointerEvent, type ReactNode, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { inkPicture } from '@/shared/utils/inkPicture'
import { readBlobAsDataUrl } from '@/shared/utils/io/readBlobAsDataUrl'
import { canShowImage, downscaleSignatureImage, maxSignatureFileBytes } from '@/shared/utils/signatureImage'
import { Button } from './Button'
import { FileInput } from './FileInput'
import { InlineErrorMessage } from './InlineErrorMessage'
import './SignatureUpload.css'

interface SignatureUploadProps {
  label: string
  /** The signature as a data address, or nothing. */
  signature: string | null | undefined
  onChangeSignature: (signature: string | null) => void
  /** Each stroke counts at once, where another button ends the signing. */
  countsStrokes?: boolean
}

/** A field to sign in with finger, pen or mouse, or to upload a picture of a signature. */
export function SignatureUpload({
  label,
  signature,
  onChangeSignature,
  countsStrokes = false,
}: SignatureUploadProps) {
  const { t } = useTranslation()
  const picker = useRef<HTMLInputElement>(null)
  const [problem, setProblem] = useState('')
  const [isDrawing, setIsDrawing] = useState(false)
  // With countsStrokes the first stroke already yields a signature. Without isDrawing the pad
  // would then give way to the picture, and a second stroke, such as the dot of an i, would be
  // impossible.
  const isOnPad = !signature || isDrawing

  const upload = async (file: File) => {
    setProblem('')
    if (!file.type.startsWith('image/'))
      return setProblem(t('ui.signature.notAnImage', '{name} is not a picture.', { name: file.name }))
    if (file.size > maxSignatureFileBytes)
      return setProblem(t('ui.signature.tooLarge', 'The picture is larger than 10 MB. Choose a smaller one.'))
    // A failed read becomes empty text, so it meets the same check as a broken picture instead of
    // rejecting.
    const picture = await readBlobAsDataUrl(file).catch(() => '')
    if (await canShowImage(picture)) {
      // An uploaded picture ends the drawing, so that it is shown in place of the pad.
      setIsDrawing(false)
      onChangeSignature(await downscaleSignatureImage(picture))
    } else {
      setProblem(
        t('ui.signature.unreadable', '{name} can’t be read here. Choose a PNG or JPEG.', { name: file.name }),
      )
    }
  }

  const uploadButton = (
    <Button icon={ImageUp} size="sm" onClick={() => picker.current?.click()}>
      {t('ui.signature.upload', 'Upload picture')}
    </Button>
  )
  return (
    <fieldset className="ui-signature">
      <legend>{label}</legend>
      {isOnPad ? (
        <SignaturePad
          label={label}
          uploadButton={uploadButton}
          onSigned={onChangeSignature}
          onStroke={
            countsStrokes
              ? (drawn) => {
                  // Clearing reports null, which ends the drawing; the pad stays, since there is
                  // no signature either.
                  setIsDrawing(drawn !== null)
                  onChangeSignature(drawn)
                }
              : undefined
          }
        />
      ) : (
        <>
          <div className="pad">
            <img src={signature} alt={label} />
          </div>
          <div className="line">
            <Button icon={Trash2} size="sm" onClick={() => onChangeSignature(null)}>
              {t('ui.signature.remove', 'Remove')}
            </Button>
            {uploadButton}
          </div>
        </>
      )}
      <FileInput
        ref={picker}
        label={t('ui.signature.upload', 'Upload picture')}
        accept="image/*"
        onChoose={(file) => void upload(file)}
      />
      <InlineErrorMessage message={problem} />
    </fieldset>
  )
}

interface SignaturePadProps {
  label: string
  /** Offered until somebody draws: what is below keeps its place then. */
  uploadButton: ReactNode
  onSigned: (signature: string) => void
  /** Replaces the button that takes the signature over. */
  onStroke?: (signature: string | null) => void
}

function SignaturePad({ label, uploadButton, onSigned, onStroke }: SignaturePadProps) {
  const { t } = useTranslation()
  const canvas = useRef<HTMLCanvasElement>(null)
  const [isEmpty, setIsEmpty] = useState(true)

  // Turns a pointer's place on screen into canvas pixels. If the 600 pixel canvas is shown 300
  // wide, scale is 2, and a touch 50 from its left edge lands at x 100. The width's scale serves
  // for y too, so the canvas has to be shown in its own proportions.
  const pen = (event: PointerEvent<HTMLCanvasElement>) => {
    const element = event.currentTarget
    const context = element.getContext('2d')
    const box = element.getBoundingClientRect()
    const scale = element.width / box.width
    return { context, x: (event.clientX - box.left) * scale, y: (event.clientY - box.top) * scale }
  }
  const start = (event: PointerEvent<HTMLCanvasElement>) => {
    // Capture keeps the moves coming when the pointer leaves the canvas, and it is also how draw
    // knows that a stroke is under way.
    event.currentTarget.setPointerCapture(event.pointerId)
    const { context, x, y } = pen(event)
    if (!context) return
    context.lineWidth = 3
    context.lineCap = 'round'
    context.lineJoin = 'round'
    context.strokeStyle = 'black' // Ink on paper, in every look.
    context.fillStyle = 'black'
    // A tap leaves a dot: browsers draw nothing for a line without a length.
    context.beginPath()
    context.arc(x, y, context.lineWidth / 2, 0, 2 * Math.PI)
    context.fill()
    // A new path parts the line from the dot, whose outline would otherwise be stroked along with
    // it.
    context.beginPath()
    context.moveTo(x, y)
    setIsEmpty(false)
  }
  const draw = (event: PointerEvent<HTMLCanvasElement>) => {
    // A mouse that merely hovers holds no capture and leaves no ink.
    if (!event.currentTarget.hasPointerCapture(event.pointerId)) return
    const { context, x, y } = pen(event)
    context?.lineTo(x, y)
    context?.stroke()
  }
  /** Strokes are counted: the picture of an earlier one may be ready late. */
  const strokes = useRef(0)
  // Reads the ink as pixels, has them packed into a picture, and hands that to the given callback
  // unless it has been overtaken meanwhile.
  const take = async (then: (signature: string) => void) => {
    const element = canvas.current
    const pixels = element?.getContext('2d')?.getImageData(0, 0, element.width, element.height)
    if (!pixels) return
    strokes.current++
    const stroke = strokes.current
    // If the packer can't be loaded, the browser's own picture serves too.
    const signature = await inkPicture(pixels).catch(() => element?.toDataURL('image/png') ?? '')
    // Three things drop the result: the pad has gone, a later stroke or clearing has raised the
    // count, or there is no picture. If stroke 1 is still being packed when stroke 2 ends, the
    // count is 2 and the first picture is ignored.
    if (canvas.current && stroke === strokes.current && signature) then(signature)
  }
  // Does nothing where a button takes the signature over. Otherwise it reports twice: at once with
  // the browser's picture, then with the packed one.
  const endStroke = () => {
    if (!onStroke || !canvas.current) return
    // Whoever presses the other button at once has signed, too. The smaller picture follows.
    onStroke(canvas.current.toDataURL('image/png'))
    void take(onStroke)
  }
  const clear = () => {
    // Counting up makes a picture still in the making stale, so that it can't bring back the
    // signature just cleared.
    strokes.current++
    const element = canvas.current
    element?.getContext('2d')?.clearRect(0, 0, element.width, element.height)
    setIsEmpty(true)
    onStroke?.(null)
  }
  return (
    <>
      <div className="pad">
        <canvas
          ref={canvas}
          width={600}
          height={240}
          role="img"
          aria-label={t('ui.signature.pad', 'Sign here: {label}', { label })}
          onPointerDown={start}
          onPointerMove={draw}
          onPointerUp={endStroke}
        />
        {isEmpty && <span aria-hidden="true">{t('ui.signature.signHere', 'Sign here')}</span>}
      </div>
      <div className="line">
        {isEmpty ? (
          uploadButton
        ) : (
          <>
            <Button icon={Eraser} size="sm" onClick={clear}>
              {t('ui.signature.clear', 'Start over')}
            </Button>
            {!onStroke && (
              <Button variant="primary" size="sm" onClick={() => void take(onSigned)}>
                {t('ui.signature.use', 'Use signature')}
              </Button>
            )}
          </>
        )}
      </div>
    </>
  )
}
