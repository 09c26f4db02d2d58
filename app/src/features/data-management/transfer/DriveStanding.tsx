/*
 * Draws one list item with a drive's label and, as mark and word, the state of a card on it; the
 * caller supplies the list around it.
 */
import { HardDrive } from 'lucide-react'
import type { ComponentProps } from 'react'
import { useTranslation } from '@/i18n'
import { StandingMark, standingWord } from '../cards/StandingMark'

interface DriveStandingProps {
  label: string
  /**
   * Taken from the mark's own props, so both accept the same states.
   */
  state: ComponentProps<typeof StandingMark>['state']
}

/** How far a card has come on one drive. */
export function DriveStanding({ label, state }: DriveStandingProps) {
  const { t } = useTranslation()
  return (
    <li>
      <HardDrive />
      <b className="grow clip">{label}</b>
      <span className="line">
        <StandingMark state={state} decorative />
        {standingWord(t, state)}
      </span>
    </li>
  )
}
