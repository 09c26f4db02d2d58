import type { DayCrew } from '@/data/records/shootingDays'
import { crewFields, crewLabel } from '@/data/shooting-reports'
import { useTranslation } from '@/i18n'
import { SuggestField } from '@/shared/components'

interface ReportCrewSectionProps {
  crew: DayCrew
  /** Whoever mixes that day; empty for the production's own mixer. */
  soundMixer: string
  /** The mixer of the production. */
  usualMixer: string
  /** Names of people in the project. */
  names: readonly string[]
  onCrew: (crew: DayCrew) => void
  onSoundMixer: (name: string) => void
}

export function ReportCrewSection({
  crew,
  soundMixer,
  usualMixer,
  names,
  onCrew,
  onSoundMixer,
}: ReportCrewSectionProps) {
  const { t } = useTranslation()
  return crewFields.map((field) => (
    <SuggestField
      key={field}
      label={crewLabel(t, field)}
      options={names}
      {...(field === 'soundMixer'
        ? { value: soundMixer, placeholder: usualMixer, onChange: onSoundMixer }
        : { value: crew[field] ?? '', onChange: (name: string) => onCrew({ ...crew, [field]: name }) })}
    />
  ))
}
