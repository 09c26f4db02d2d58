/*
 * Shows the camera, follows the paper in it and hands each photo to `onShot`. The stream feeds the
 * video element, the detection reads that element and gives an outline with a status, and each
 * change of these may fire the shutter if it is automatic. A tap on the shutter goes through the
 * same `shoot`. If the camera is refused, a panel replaces the picture and the controls, while the
 * hidden file inputs stay, so that pictures can still be chosen.
 */
import { Flashlight, FlashlightOff, Images, Upload, X } from 'lucide-react'
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react'
import { overlapOf, type Quad, type ScannerShot, startPaperFinder } from '@/data/scanner'
import { useTranslation } from '@/i18n'
import { usePersistedState } from '@/shared/hooks/storage/usePersistedState'
import { reportWarn } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { IconButton } from '../Button'
import { FileInput, pictureFiles } from '../FileInput'
import { ModalShell } from '../ModalShell'
import { answerShutter } from './answerShutter'
import { CameraPermissionPanel } from './CameraPermissionPanel'
import { QuadOutline } from './QuadOutline'
import { useCameraStream } from './useCameraStream'
import { useQuadDetection } from './useQuadDetection'
import './DocumentScanner.css'

interface DocumentScannerProps {
  title: string
  /**
   * `corners` are shares of the picture's width and height, or null if no outline goes with the
   * photo.
   */
  onShot: (shot: ScannerShot) => void
  /** Gets pictures that were taken before, and whatever else `accept` names. */
  onFiles: (files: File[]) => void
  /** Files that may come in place of a photo, such as ".pdf". */
  accept?: string
  /**
   * Button at the right of the shutter, such as one that finishes a scan of several pages; else one for other files.
   */
  end?: ReactNode
  /** Button for whoever has nothing to photograph. */
  instead?: ReactNode
  /** Takes no photo while the last one is put away. */
  isBusy?: boolean
  onClose: () => void
}

/** The camera over the whole window, with the outline of the paper that it sees. */
export function DocumentScanner({
  title,
  onShot,
  onFiles,
  accept = pictureFiles,
  end,
  instead,
  isBusy = false,
  onClose,
}: DocumentScannerProps) {
  const { t } = useTranslation()
  const video = useRef<HTMLVideoElement>(null)
  // Opened by the photos button and by the panel of a refused camera; takes pictures only.
  const pictures = useRef<HTMLInputElement>(null)
  // Takes whatever `accept` names. Only the file button opens it, and `end` replaces that button.
  const files = useRef<HTMLInputElement>(null)
  // Gets the focus when the dialog opens, so that Enter or Space takes a photo.
  const shutter = useRef<HTMLButtonElement>(null)
  // Whether the paper finder has loaded. Until then, and for good if it fails, photos are taken by
  // hand.
  const [isReady, setIsReady] = useState(false)
  const [isAutomatic, setIsAutomatic] = usePersistedState('scanner.automaticShutter', false)
  const [isAnswering, setIsAnswering] = usePersistedState('scanner.shutterAnswers', true)
  const [isShooting, setIsShooting] = useState(false)
  // Set when the search times out, cleared by the next outline. It changes the hint and nothing
  // else.
  const [isLate, setIsLate] = useState(false)
  /** The sheet that was photographed last: the shutter waits for another one. */
  const taken = useRef<Quad | null>(null)
  const { state, torch, takePhoto } = useCameraStream(video)
  // The second argument turns false during a shot and while the last one is put away, so no new
  // outline is sought then.
  const { quad, status, lockProgress } = useQuadDetection(
    video,
    state === 'running' && !isShooting && !isBusy,
    isReady,
  )

  useEffect(() => {
    // The finder may finish loading after the scanner was closed; its answer is then ignored.
    let isGone = false
    startPaperFinder().then(
      () => !isGone && setIsReady(true),
      // The shutter works all the same.
      (error: unknown) => reportWarn({ message: 'Paper is not outlined', error, source: 'DocumentScanner' }),
    )
    return () => {
      isGone = true
    }
  }, [])

  const shoot = async () => {
    // The shutter button is merely `aria-disabled` and still gets clicks, so they are turned away
    // here. The automatic shutter passes this line, too.
    if (isShooting || isBusy || state !== 'running') return
    setIsShooting(true)
    // Noted before the photo is there, so that the automatic shutter doesn't take the same sheet
    // twice. A tap without an outline sets null, which holds nothing back.
    taken.current = quad
    const { videoWidth = 1, videoHeight = 1 } = video.current ?? {}
    // The outline is in pixels of the video, and the photo may have another size. In a video 1920
    // wide, a corner at x = 480 becomes 0.25.
    const corners = quad && (quad.map(({ x, y }) => ({ x: x / videoWidth, y: y / videoHeight })) as Quad)
    try {
      const { photo, isPreview } = await takePhoto()
      // The outline was found in the video, so it goes along only with a preview. With another
      // photo `corners` is null, and the receiver has to find the paper itself.
      onShot({ photo, corners: isPreview ? corners : null })
      // Comes after the photo has been handed over, so sound and vibration never answer a failed
      // one.
      if (isAnswering) answerShutter()
    } catch (error) {
      reportWarn({ message: 'No photo was taken', error, source: 'DocumentScanner' })
      showToast({
        type: 'error',
        message: t('documentScanner.failed', 'The camera gave no picture. Try again.'),
      })
    } finally {
      setIsShooting(false)
    }
  }
  // As an effect event it sees the latest `isAutomatic` and `shoot` without running when they
  // change. Switching the automatic shutter on thus fires nothing by itself; the next change of
  // status or outline does.
  const followStatus = useEffectEvent(() => {
    if (status === 'timeout') setIsLate(true)
    // An outline that is lost for a moment leaves `taken` alone: the same sheet coming back
    // doesn't count as a new one.
    if (!quad) return
    setIsLate(false)
    // Another sheet, or the same one moved far enough, frees the shutter: an overlap of 0.9 keeps
    // it waiting, 0.5 doesn't. This must come before the next line, so that a sheet that is locked
    // already can fire in the same run.
    if (taken.current && overlapOf(quad, taken.current) < 0.7) taken.current = null
    if (status === 'locked' && isAutomatic && !taken.current) void shoot()
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: each lock counts, also after one with the same outline
  useEffect(() => followStatus(), [status, quad])

  // The first case that fits wins. Work in progress comes before the outline, which may still be
  // there from the moment of the shot.
  const hint = () => {
    if (state !== 'running') return ''
    if (isShooting || isBusy) return t('documentScanner.status.taken', 'Cutting out the paper')
    if (quad && isAutomatic) return t('documentScanner.status.hold', 'Hold still')
    if (quad) return t('documentScanner.status.found', 'The paper is in view')
    // Without the finder no outline will appear, so the hint asks for a tap instead of claiming to
    // look for paper.
    if (isLate || !isReady) return t('documentScanner.status.tap', 'Tap to capture')
    return t('documentScanner.status.looking', 'No paper in view yet')
  }
  return (
    <ModalShell
      isOpen
      onClose={onClose}
      label={title}
      className="document-scanner"
      initialFocus={shutter}
      keepOpenOutside
    >
      {/* A viewfinder is dark in every look. */}
      <div data-theme="dark" className="scanner-view">
        <div className="top">
          <IconButton icon={X} label={t('ui.close', 'Close')} onClick={onClose} />
          <h1>{title}</h1>
          {torch ? (
            <IconButton
              icon={torch.isOn ? FlashlightOff : Flashlight}
              label={t('documentScanner.light', 'Light')}
              aria-pressed={torch.isOn}
              onClick={torch.toggle}
            />
          ) : (
            <i />
          )}
        </div>
        {state === 'refused' ? (
          <CameraPermissionPanel
            isBusy={isBusy}
            onImport={() => pictures.current?.click()}
            onCancel={onClose}
          >
            {instead}
          </CameraPermissionPanel>
        ) : (
          <div className="finder">
            <video ref={video} muted playsInline />
            <QuadOutline quad={quad} video={video} />
            {isShooting && <i className="flash" aria-hidden="true" />}
          </div>
        )}
        {state !== 'refused' && (
          <div className="bottom">
            <p role="status">
              {isAutomatic && quad && !isBusy && <Ring progress={lockProgress} />}
              {hint()}
            </p>
            <div className="controls">
              <button type="button" className="side" onClick={() => pictures.current?.click()}>
                <Images aria-hidden="true" />
                {t('documentScanner.photos', 'Photos')}
              </button>
              <button
                ref={shutter}
                type="button"
                className="shutter"
                aria-label={t('documentScanner.shoot', 'Take photo')}
                aria-disabled={state !== 'running' || isBusy}
                onClick={() => void shoot()}
              />
              {end ?? (
                <button type="button" className="side" onClick={() => files.current?.click()}>
                  <Upload aria-hidden="true" />
                  {t('documentScanner.file', 'File')}
                </button>
              )}
            </div>
            {instead}
            <div className="switches">
              <button
                type="button"
                className="automatic"
                aria-pressed={isAutomatic}
                onClick={() => setIsAutomatic(!isAutomatic)}
              >
                {t('documentScanner.automatic', 'Automatic shutter')}
              </button>
              <button
                type="button"
                className="automatic"
                aria-pressed={isAnswering}
                onClick={() => setIsAnswering(!isAnswering)}
              >
                {t('documentScanner.answers', 'Sound and vibration')}
              </button>
            </div>
          </div>
        )}
        <FileInput
          ref={pictures}
          label={t('documentScanner.photos', 'Photos')}
          accept={pictureFiles}
          multiple
          onChoose={(_first, all) => onFiles(all)}
        />
        <FileInput
          ref={files}
          label={t('documentScanner.file', 'File')}
          accept={accept}
          multiple
          onChoose={(_first, all) => onFiles(all)}
        />
      </div>
    </ModalShell>
  )
}

/** A ring that fills until the shutter fires. */
const Ring = ({ progress }: { progress: number }) => (
  <svg className="ring" viewBox="0 0 20 20" aria-hidden="true">
    <circle cx="10" cy="10" r="8" pathLength="1" />
    <circle cx="10" cy="10" r="8" pathLength="1" strokeDasharray={`${progress} 1`} />
  </svg>
)
