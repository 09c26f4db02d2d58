/*
 * Shows the fields for one camera of a day and keeps no state of its own. Each edit copies the
 * `camera` it was given, changes one value and hands the whole camera to `onChange`. The letter is
 * the exception: it goes out alone through `onLetter`.
 */
import { cameraSettings, freeLetters } from '@/data/data-management'
import type { CameraMetadata, CameraTimecode, DayCamera } from '@/data/records/shootingDays'
import { settingLabel, timecodeLabel } from '@/data/shooting-reports'
import { useTranslation } from '@/i18n'
import { Checkbox, Select, Tape, TextArea, TextField } from '@/shared/components'
import { cameraPosition } from './cameraPosition'

interface ReportCameraSectionProps {
  camera: DayCamera
  /**
   * Used only to work out which letters are still free.
   */
  cameras: readonly DayCamera[]
  onLetter: (letter: string) => void
  onChange: (camera: DayCamera) => void
}

/**
 * The timecode values that are typed as text. `dropFrame` is a yes or no and has its own checkbox
 * below.
 */
const timecodeTexts = ['tcStart', 'tcEnd', 'fps', 'syncMethod', 'syncSource'] as const

/** How one camera was set that day. */
export function ReportCameraSection({ camera, cameras, onLetter, onChange }: ReportCameraSectionProps) {
  const { t } = useTranslation()
  // A camera may come without `metadata`; the first setting typed then creates it.
  const { letter, name, metadata = {}, timecode } = camera
  // Called with a key, it gives the change handler for that field. The other settings are copied
  // along, as `onChange` gets a whole camera and a setting left out would be lost.
  const setSetting = (key: keyof CameraMetadata) => (value: string) =>
    onChange({ ...camera, metadata: { ...metadata, [key]: value } })
  // Merges the given fields into those already there: `{ fps: '25' }` on `{ fps: '24', dropFrame:
  // true }` gives `{ fps: '25', dropFrame: true }`. Spreading an undefined timecode adds nothing,
  // so the first entry needs no special case.
  const setTimecode = (fields: CameraTimecode) =>
    onChange({ ...camera, timecode: { ...timecode, ...fields } })
  // The camera's own letter is in use and has to be added, or the select would lack its current
  // value. For camera B with C and D free, the choice is B, C, D. The set keeps the letter from
  // showing twice.
  const letters = [...new Set([letter, ...freeLetters(cameras)])].sort()
  return (
    <>
      <Select
        label={t('dailyReport.camera.letter', 'Letter')}
        value={letter}
        onChange={onLetter}
        options={letters.map((value) => ({
          value,
          label: value,
          icon: <Tape camera={cameraPosition(value)} letter={value} decorative />,
        }))}
      />
      <TextField
        label={t('dailyReport.camera.name', 'Camera')}
        value={name}
        onChange={(text) => onChange({ ...camera, name: text })}
      />
      {cameraSettings.map((key) => (
        <TextField
          key={key}
          label={settingLabel(t, key)}
          value={metadata[key]}
          autoComplete="off"
          onChange={setSetting(key)}
        />
      ))}
      {timecodeTexts.map((key) => (
        <TextField
          key={key}
          label={timecodeLabel(t, key)}
          value={timecode?.[key]}
          autoComplete="off"
          onChange={(value) => setTimecode({ [key]: value })}
        />
      ))}
      <Checkbox
        className="in-line"
        checked={timecode?.dropFrame ?? false}
        onChange={(dropFrame) => setTimecode({ dropFrame })}
      >
        {timecodeLabel(t, 'dropFrame')}
      </Checkbox>
      <TextArea
        className="wide"
        rows={2}
        label={t('dailyReport.notes', 'Notes')}
        value={metadata.notes}
        onChange={setSetting('notes')}
      />
    </>
  )
}
