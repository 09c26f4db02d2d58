/*
 * Draws the small sign of a card, in one of three sizes. A camera card without a letter gets the
 * microphone too, as there is nothing to put on a tape.
 */
import { Mic } from 'lucide-react'
import { Tape } from '@/shared/components'
import './CardMark.css'

interface CardMarkProps {
  card: { kind: string; cameraLetter: string | null }
  size?: 'sm' | 'md' | 'lg'
}

/** A camera's tape, or the microphone. */
export function CardMark({ card: { kind, cameraLetter }, size = 'sm' }: CardMarkProps) {
  if (kind === 'sound' || !cameraLetter) return <Mic className={`card-sound is-${size}`} />
  return <CameraTape letter={cameraLetter} size={size} />
}

/**
 * The letter becomes a number from 0: "a" and "A" give 0, "C" gives 2. Signs before "A", such as
 * "1", would be negative and give 0.
 */
export const CameraTape = ({ letter, size = 'sm' }: { letter: string; size?: CardMarkProps['size'] }) => (
  <Tape
    camera={Math.max(0, letter.toUpperCase().charCodeAt(0) - 65)}
    letter={letter.toUpperCase()}
    size={size}
  />
)
