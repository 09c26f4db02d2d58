/*
 * Edits how a camera records: sensor mode, resolution, frame rates, codec, gamma, color space and
 * aspect ratio, with a second set of fields for slow motion. The choices come from the device
 * catalogue by the package's camera. Edits go out through the change prop under a "recording."
 * key, with an updater that merges the new fields into the package. Slow motion is a nested object
 * in the same package and reuses the same field component.
 */
import { memo } from 'react'
import { findDevice } from '@/data/devices'
import {
  ASPECT_RATIOS,
  FRAME_RATES,
  recordingChoices,
  resolveColorScience,
  type SensorMode,
} from '@/data/projects'
import { useTranslation } from '@/i18n'
import { SuggestField, ToggleSwitch } from '@/shared/components'
import { NumberField } from '@/shared/components/NumberField'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import type { CameraPackage, RecordingSettings } from '@/types'
import { ChoiceGroup } from './controls/ChoiceGroup'
import { ChoiceSelect } from './controls/ChoiceSelect'
import { FormSection } from './controls/FormSection'
import type { PackageSectionProps } from './packageSection'

interface RecordingFieldsProps {
  /**
   * Either the package itself or its slowMotion object; both carry the same recording fields.
   */
  settings: RecordingSettings
  sensorModes: readonly SensorMode[]
  /**
   * Gets just the fields that were edited, because the callers build the change key from their
   * names.
   */
  change: (fields: RecordingSettings) => void
}

function RecordingFields({ settings, sensorModes, change }: RecordingFieldsProps) {
  const { t } = useTranslation()
  return (
    <>
      <ChoiceSelect
        className="is-wide"
        label={t('project.requirements.sensorMode', 'Sensor mode')}
        options={sensorModes.map(({ name }) => name)}
        value={settings.sensorMode}
        onChange={(sensorMode) => {
          // A mode that states a resolution sets that too, in the same change. A cleared mode, or
          // one without a resolution, leaves the recording resolution as it was, so a value typed
          // by hand survives.
          const mode = sensorModes.find(({ name }) => name === sensorMode)
          change({ sensorMode, ...(mode?.resolution && { recordingResolution: mode.resolution }) })
        }}
      />
      <SuggestField
        label={t('project.requirements.recordingResolution', 'Recording resolution')}
        options={[...new Set(sensorModes.flatMap(({ resolution }) => resolution || []))]}
        value={settings.recordingResolution}
        onChange={(recordingResolution) => change({ recordingResolution })}
      />
      <ChoiceSelect
        label={t('project.requirements.baseFrameRate', 'Base frame rate')}
        options={FRAME_RATES}
        unit="fps"
        value={settings.baseFrameRate}
        onChange={(baseFrameRate) => change({ baseFrameRate })}
      />
      <NumberField
        label={t('project.requirements.recordingFrameRate', 'Recording frame rate')}
        unit="fps"
        value={settings.recordingFrameRate}
        onChange={(recordingFrameRate) => change({ recordingFrameRate })}
      />
    </>
  )
}

/** How the camera records, normally and in slow motion. */
export const CameraSpecsSection = memo(function CameraSpecsSection({
  cameraPackage,
  change,
}: PackageSectionProps) {
  const { t } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  const { modes: sensorModes, codecs } = recordingChoices(cameraPackage.camera, deviceCatalog)
  // Can be undefined, for instance when no color data is found for the camera; the gamma and color
  // space lists are then empty.
  const colorScience = resolveColorScience(findDevice(deviceCatalog, 'cameras', cameraPackage.camera))
  // The empty default lets the slow motion fields be read and spread before anything has been
  // stored there.
  const { codec, gamma, colorSpace, aspectRatio, slowMotion = {} } = cameraPackage
  // Merges into the package as it is when the updater runs, one level deep. That is why slow
  // motion edits pass the whole slowMotion object: a partial one would replace the rest. The key
  // names the edited fields: picking a sensor mode with a resolution gives
  // "recording.sensorMode,recordingResolution".
  const set = (key: string, fields: Partial<CameraPackage>) =>
    change(`recording.${key}`, (before) => ({ ...before, ...fields }))
  // Color spaces listed for the chosen gamma, else all of the camera's, else none. The fallback
  // covers both no gamma and a gamma without an entry of its own.
  const ofGamma = (gamma && colorScience?.gammaToColorSpaces[gamma]) || colorScience?.colorSpaces || []
  return (
    <FormSection
      name="camera"
      title={t('project.requirements.recording', 'Recording')}
      isOfPackage
      summary={[
        codec,
        cameraPackage.sensorMode || cameraPackage.recordingResolution,
        cameraPackage.baseFrameRate && `${cameraPackage.baseFrameRate} fps`,
      ]}
    >
      <div className="req-fields">
        <RecordingFields
          settings={cameraPackage}
          sensorModes={sensorModes}
          change={(fields) => set(Object.keys(fields).join(), fields)}
        />
        <SuggestField
          label={t('project.requirements.codec', 'Codec')}
          options={codecs}
          value={codec}
          onChange={(value) => set('codec', { codec: value })}
        />
        <ChoiceSelect
          label={t('project.requirements.gamma', 'Gamma')}
          options={colorScience?.gammas ?? []}
          value={gamma}
          onChange={(value) => {
            // No entry means no restriction, so the color space stays. With an entry of X and Y, a
            // chosen Y stays, while Z or nothing chosen becomes X, the first allowed one.
            const allowed = colorScience?.gammaToColorSpaces[value]
            // The camera doesn't offer every color space with every gamma.
            const fitting = !allowed || allowed.includes(colorSpace ?? '') ? colorSpace : allowed[0]
            // Both values go in one change, so the package never holds the new gamma with a color
            // space that its list rules out.
            set('gamma', { gamma: value, colorSpace: fitting })
          }}
        />
        <ChoiceSelect
          label={t('project.requirements.colorSpace', 'Color space')}
          options={ofGamma}
          value={colorSpace}
          onChange={(value) => set('colorSpace', { colorSpace: value })}
        />
      </div>
      <ChoiceGroup
        label={t('project.requirements.aspectRatio', 'Aspect ratio')}
        options={ASPECT_RATIOS}
        value={aspectRatio}
        onChange={(value) => set('aspectRatio', { aspectRatio: value })}
      />
      <ToggleSwitch
        label={t('project.requirements.slowMotion', 'Slow motion')}
        checked={slowMotion.enabled === true}
        onChange={() => set('slowMotion', { slowMotion: { ...slowMotion, enabled: !slowMotion.enabled } })}
      />
      {slowMotion.enabled && (
        <>
          <div className="req-fields">
            <RecordingFields
              settings={slowMotion}
              sensorModes={sensorModes}
              change={(fields) =>
                set(`slowMotion.${Object.keys(fields).join()}`, { slowMotion: { ...slowMotion, ...fields } })
              }
            />
          </div>
          <ChoiceGroup
            label={t('project.requirements.slowMotionAspectRatio', 'Aspect ratio in slow motion')}
            options={ASPECT_RATIOS}
            value={slowMotion.aspectRatio}
            onChange={(value) =>
              set('slowMotion.aspectRatio', { slowMotion: { ...slowMotion, aspectRatio: value } })
            }
          />
        </>
      )}
    </FormSection>
  )
})
