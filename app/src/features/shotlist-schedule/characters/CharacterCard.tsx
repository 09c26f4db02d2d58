/*
 * Shows one character as a card: photo, name, actor, counts and skills inside a button that opens
 * it, with an availability badge and a drag handle beside the button when they are given. The card
 * keeps no state of its own; counts, availability and the handle's props come from its parent.
 */
import { type ComponentProps, memo } from 'react'
import type { CastAvailability } from '@/data/preproduction/cast'
import type { Character } from '@/data/records/characters'
import { useTranslation } from '@/i18n'
import { Avatar, Badge } from '@/shared/components'
import { Grip } from '@/shared/components/Grip'
import { availabilityLabel, availabilityTooltip, statusTone } from './availabilityChip'

interface CharacterCardProps {
  character: Character
  /** Undefined while there are no shooting days. */
  availability: CastAvailability | undefined
  scenes: number
  shots: number
  /** What makes the handle drag; none while the list is filtered. */
  grip: ComponentProps<'button'> | undefined
  onOpen: (character: Character) => void
}

/**
 * memo compares props by identity, so a card is skipped only while its parent passes the same
 * character, availability, grip and onOpen along with equal counts.
 */
export const CharacterCard = memo(function CharacterCard({
  character,
  availability,
  scenes,
  shots,
  grip,
  onOpen,
}: CharacterCardProps) {
  const { t, tPlural } = useTranslation()
  // The default lets the skills be spread below for a character on whom none are recorded.
  const { name, actor, photo, skills = [] } = character
  return (
    <div className="character-card ui-card">
      <button type="button" className="open" onClick={() => onOpen(character)}>
        <Avatar src={photo} alt="" />
        <span className="words">
          <b className="clip">{name}</b>
          <span className="clip secondary">{actor || t('cast.notCast', 'Not cast yet')}</span>
          <small className="muted clip">
            {[
              tPlural('cast.scenes', scenes, { one: '{count} scene', other: '{count} scenes' }),
              tPlural('cast.shots', shots, { one: '{count} shot', other: '{count} shots' }),
              ...skills,
            ].join(' · ')}
          </small>
        </span>
      </button>
      {availability && (
        <Badge tone={statusTone[availability.status]} title={availabilityTooltip(availability, t)}>
          {availabilityLabel(availability, t)}
        </Badge>
      )}
      {grip && <Grip {...grip} />}
    </div>
  )
})
