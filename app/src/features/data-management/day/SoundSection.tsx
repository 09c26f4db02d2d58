/*
 * Shows the sound cards of a day beside its mixer, who can be set on two levels: for the whole
 * production and for this day alone. The default mixer is a text field only where `canEditProject`
 * is true; elsewhere the same name is plain text. Both mixer inputs write straight to their
 * records, while the card chips work through the `edits` that the parent passes in, so no state is
 * held here.
 */
import { Mic } from 'lucide-react'
import { updateDataProject, updateShootingDay } from '@/core/data-management'
import { offloadLimits } from '@/data/data-management'
import type { DataProject } from '@/data/records/dataProjects'
import type { ShootingDay } from '@/data/records/shootingDays'
import { useTranslation } from '@/i18n'
import { TextField } from '@/shared/components'
import { CardChips } from './CardChips'
import { MixerOverrideToggle } from './MixerOverrideToggle'
import type { DayCardEdits } from './useDayCardEdits'

interface SoundSectionProps {
  dataProject: DataProject
  day: ShootingDay
  /**
   * Has to be made for the same day as `day`: the chips write through these edits, the mixer
   * override through `day.id`.
   */
  edits: DayCardEdits
  repeated: ReadonlySet<string>
  /** The mixer of the whole production can be changed here. */
  canEditProject?: boolean
  /**
   * Given to the fieldset and to both mixer inputs. CardChips gets no such prop and relies on the
   * fieldset, which disables the native controls inside it.
   */
  disabled?: boolean
}

/** Who mixes, and the cards of the sound department. */
export function SoundSection({
  dataProject,
  day,
  edits,
  repeated,
  canEditProject = false,
  disabled = false,
}: SoundSectionProps) {
  const { t } = useTranslation()
  // Null and '' both lead to the text that no mixer is set. A field that somebody empties is
  // written back as null.
  const { soundMixerName } = dataProject
  return (
    <fieldset className="day-sound" data-testid="dm-sound-section" disabled={disabled}>
      <legend>{t('dataManagement.shooting.sound.heading', 'Sound')}</legend>
      <div className="day-cards">
        <Mic />
        <div className="day-mixer">
          {canEditProject ? (
            <TextField
              label={t('dataManagement.shooting.sound.mixerLabel', 'Default sound mixer (optional)')}
              data-testid="dm-shooting-mixer-default"
              maxLength={offloadLimits.mixerName}
              value={soundMixerName}
              disabled={disabled}
              onChange={(name) => updateDataProject(dataProject.id, { soundMixerName: name || null })}
            />
          ) : (
            <p className="muted">
              {soundMixerName
                ? t('dataManagement.shooting.sound.projectMixer', 'Project mixer: {name}', {
                    name: soundMixerName,
                  })
                : t(
                    'dataManagement.shooting.sound.noProjectMixer',
                    'No project mixer set. Edit the DataProject to set a default.',
                  )}
            </p>
          )}
          <MixerOverrideToggle
            value={day.soundMixerNameOverride ?? null}
            disabled={disabled}
            onChange={(soundMixerNameOverride) => updateShootingDay(day.id, { soundMixerNameOverride })}
          />
        </div>
        <CardChips
          cards={edits.sound}
          nextLabel={edits.nextLabel()}
          repeated={repeated}
          testid="sound"
          onAdd={edits.addSound}
          onChange={edits.change}
          onRemove={edits.remove}
        />
      </div>
    </fieldset>
  )
}
