import { Plus } from 'lucide-react'
import { offloadLimits } from '@/data/data-management'
import type { SoundReport, SoundTrack } from '@/data/records/shootingDays'
import { soundFields, soundLabel, timecodeLabel } from '@/data/shooting-reports'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, DeleteButton, TextArea, TextField } from '@/shared/components'
import { generateId } from '@/shared/utils/generateId'

interface ReportSoundSectionProps {
  report: SoundReport
  onChange: (report: SoundReport) => void
}

/** What the mixer hands over with the cards. */
export function ReportSoundSection({ report, onChange }: ReportSoundSectionProps) {
  const { t } = useTranslation()
  const { tracks = [] } = report
  const set = (fields: Partial<SoundReport>) => onChange({ ...report, ...fields })
  const setTrack = (id: string, fields: Partial<SoundTrack>) =>
    set({ tracks: tracks.map((track) => (track.id === id ? { ...track, ...fields } : track)) })
  return (
    <>
      {soundFields.map((key) => (
        <TextField
          key={key}
          label={soundLabel(t, key)}
          value={report[key]}
          maxLength={offloadLimits.soundText}
          autoComplete="off"
          onChange={(value) => set({ [key]: value })}
        />
      ))}
      <Checkbox
        className="in-line"
        checked={report.dropFrame ?? false}
        onChange={(dropFrame) => set({ dropFrame })}
      >
        {timecodeLabel(t, 'dropFrame')}
      </Checkbox>
      <div className="wide report-tracks">
        <ol>
          {tracks.map(({ id, label, routing }, index) => {
            const name = t('dailyReport.paper.track', 'Track {number}', { number: index + 1 })
            return (
              <li key={id}>
                <TextField
                  label={name}
                  value={label}
                  maxLength={offloadLimits.trackText}
                  onChange={(text) => setTrack(id, { label: text })}
                />
                <TextField
                  label={t('dailyReport.tracks.routing', 'Routing')}
                  value={routing}
                  maxLength={offloadLimits.trackText}
                  onChange={(text) => setTrack(id, { routing: text })}
                />
                <DeleteButton
                  label={t('dailyReport.tracks.remove', 'Remove {track}', { track: name })}
                  onDelete={() => set({ tracks: tracks.filter((track) => track.id !== id) })}
                />
              </li>
            )
          })}
        </ol>
        {tracks.length < offloadLimits.tracks && (
          <Button data-edits icon={Plus} onClick={() => set({ tracks: [...tracks, { id: generateId() }] })}>
            {t('dailyReport.tracks.add', 'Add track')}
          </Button>
        )}
      </div>
      <TextArea
        className="wide"
        rows={2}
        label={t('dailyReport.notes', 'Notes')}
        maxLength={offloadLimits.soundText}
        value={report.notes}
        onChange={(notes) => set({ notes })}
      />
    </>
  )
}
