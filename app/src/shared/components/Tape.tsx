import { letterOf } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import './Tape.css'

/** The class that sets the colour of a camera; after the eighth camera the colours begin again. */
export const cameraClass = (index: number): string => `cam-${'abcdefgh'[index % 8] ?? 'a'}`

interface TapeProps {
  /** Position of the camera, from 0; null where no camera is meant. */
  camera: number | null
  /** Shown in place of the letter of the position. */
  letter?: string
  /** 18, 24 or 40 pixels high: for rows, tabs and titles. */
  size?: 'sm' | 'md' | 'lg'
  /** Hides the tape from screen readers, where the camera's name stands beside it. */
  decorative?: boolean
}

/** The mark of a camera, everywhere one is meant, and for nothing else. */
export function Tape({ camera, letter, size = 'sm', decorative = false }: TapeProps) {
  const { t } = useTranslation()
  const shown = camera === null ? '' : (letter ?? letterOf(camera))
  const name =
    camera === null ? t('ui.tape.none', 'No camera') : t('ui.tape.camera', '{letter} Cam', { letter: shown })
  return (
    <span
      className={classNames('ui-tape', size !== 'sm' && size, camera === null ? 'none' : cameraClass(camera))}
      {...(decorative ? { 'aria-hidden': true } : { role: 'img', 'aria-label': name })}
    >
      {shown}
    </span>
  )
}

interface TapesProps {
  cameras: readonly number[]
  size?: TapeProps['size']
  /** How many tapes there is room for. Of more cameras the first are shown, and how many others there are. */
  most?: number
}

/** The tapes of several cameras in a row. */
export function Tapes({ cameras, size, most = 8 }: TapesProps) {
  const shown = cameras.length > most ? cameras.slice(0, most - 1) : cameras
  return (
    <span className="tapes">
      {shown.map((camera) => (
        <Tape key={camera} camera={camera} size={size} />
      ))}
      {shown.length < cameras.length && <small className="muted">+{cameras.length - shown.length}</small>}
    </span>
  )
}
