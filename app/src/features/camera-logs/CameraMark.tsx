/*
 * Puts a camera's letter on a `Tape`, with an index derived from the same letter.
 */
import { cameraKey } from '@/data/camera-logs'
import { Tape } from '@/shared/components'
import { cameraIndexOf } from './cameras'

export const CameraMark = ({ letter, size }: { letter: string | undefined; size?: 'sm' | 'md' }) => (
  <Tape camera={cameraIndexOf(letter)} letter={cameraKey(letter)} size={size} />
)
