/*
 * Draws one lane for each drive of a running copy. The times of all lanes are worked out first,
 * because the latest end sets the scale they share. With a scale, each lane is a bar on the clock;
 * otherwise it shows two plain progress bars, one for copying and one for reading back.
 */
import type { CSSProperties } from 'react'
import type { CopyProgress, DriveProgress } from '@/data/offloads'
import { useTranslation } from '@/i18n'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { formatFileSize } from '@/shared/utils/fileSize'
import { clockTicks, clockTime, type LaneTimes, laneTimes } from './copyTimes'
import './CopyLanes.css'

/**
 * Turns fractions of the scale into CSS variables, so at(0.25, 0.5) gives 25% and 50%. Marks at a
 * single moment pass 0 as the second value. The cast is needed because CSSProperties doesn't know
 * custom properties.
 */
const at = (from: number, to: number): CSSProperties =>
  ({ '--from': `${from * 100}%`, '--to': `${to * 100}%` }) as CSSProperties

/** The shortest copy, in milliseconds, with times on its scale: a shorter one would name a minute twice. */
const shortestTimed = 150_000

/** All drives on one clock: copying, then reading back, up to when each is done. */
export function CopyLanes({ progress, now }: { progress: CopyProgress; now: number }) {
  const { drives, bytes, startedAt } = progress
  const isPhone = useMediaQuery('(max-width: 767px)')
  const lanes = drives.map((drive) => ({ drive, times: laneTimes(drive, bytes ?? 0, startedAt, now) }))
  // Never earlier than now, so the now line stays on the scale when a drive takes longer than
  // reckoned.
  const end = Math.max(now, ...lanes.map(({ times }) => times?.end ?? 0))
  // One lane with times is enough for the axis. A lane without them still gets the plain bars.
  const isTimed = !isPhone && lanes.some(({ times }) => times) && end - startedAt > shortestTimed
  // The scale runs 12 percent past the last end. With an end after 10 minutes it covers 11.2, and
  // that end lies at about 89 percent.
  const span = (end - startedAt) * 1.12
  // Used only where isTimed holds. There the span is longer than 150 seconds, so this can't divide
  // by zero.
  const place = (moment: number) => Math.min(1, Math.max(0, (moment - startedAt) / span))
  return (
    <div className={isTimed ? 'copy-lanes is-timed' : 'copy-lanes'}>
      {isTimed && (
        <div className="axis" aria-hidden="true">
          {clockTicks(startedAt, startedAt + span)
            // The time of the now line would cover them.
            .filter((tick) => Math.abs(place(tick) - place(now)) > 0.05)
            .map((tick) => (
              <span key={tick} style={at(place(tick), 0)}>
                {clockTime(tick)}
              </span>
            ))}
          <b style={at(place(now), 0)}>{clockTime(now)}</b>
        </div>
      )}
      {lanes.map(({ drive, times }) => (
        <section key={drive.root} className="lane">
          <h3>
            {drive.label} <DriveFact drive={drive} bytes={bytes ?? 0} />
          </h3>
          {isTimed && times ? (
            <TimedBar times={times} place={place} now={now} />
          ) : (
            <PlainBar drive={drive} bytes={bytes ?? 0} />
          )}
        </section>
      ))}
    </div>
  )
}

/** What a drive does now, and how much of it is done. */
function DriveFact({ drive, bytes }: { drive: DriveProgress; bytes: number }) {
  const { t, locale } = useTranslation()
  const size = (count: number) => formatFileSize(count, locale)
  // The order of the checks below decides what is said: a cable to pull or plug in goes first,
  // then a stop, then completion, and only then the amounts.
  const { awaits, status, copiedBytes, verifiedBytes, readyAt, stop } = drive
  if (awaits === 'unplug')
    return <small className="warn">{t('dataManagement.copy.unplug', 'Eject it and pull its cable')}</small>
  if (awaits === 'plug')
    return <small className="warn">{t('dataManagement.copy.plug', 'Plug it in again')}</small>
  if (stop) return <small className="warn">{t('dataManagement.copy.out', 'Stopped')}</small>
  if (status === 'completed') {
    return (
      <small>
        {t('dataManagement.copy.readBackAt', 'Read back at {time}', {
          time: clockTime(readyAt ?? Date.now()),
        })}
      </small>
    )
  }
  // No total yet, so there is nothing to measure the progress against.
  if (!bytes) return null
  const done = { done: size(status === 'verifying' ? verifiedBytes : copiedBytes), all: size(bytes) }
  return (
    <small>
      {status === 'verifying'
        ? t('dataManagement.copy.reading', 'Reading back, {done} of {all}', done)
        : t('dataManagement.copy.writing', 'Copying, {done} of {all}', done)}
    </small>
  )
}

interface TimedBarProps {
  times: LaneTimes
  place: (moment: number) => number
  now: number
}

/**
 * Copying runs from start to turn, reading back from turn to end. The done part lies over both and
 * ends at now, or at the end of the lane when this drive finished before the others.
 */
function TimedBar({ times: { start, turn, end }, place, now }: TimedBarProps) {
  return (
    <div className="track" aria-hidden="true">
      <i style={at(place(start), place(turn))} />
      <i style={at(place(turn), place(end))} />
      <i className="done" style={at(place(start), Math.min(place(now), place(end)))} />
      <b style={at(place(end), 0)}>{clockTime(end)}</b>
      <u style={at(place(now), 0)} />
    </div>
  )
}

/** How much is copied, not when it ends: on phones, and before there is a speed to reckon with. */
function PlainBar({ drive, bytes }: { drive: DriveProgress; bytes: number }) {
  const { t } = useTranslation()
  // Without a total, a division would give NaN or Infinity. A completed drive then counts as full,
  // so that a copy of zero bytes doesn't look unfinished.
  const part = (count: number) => {
    if (bytes) return count / bytes
    if (drive.status === 'completed') return 1
    return 0
  }
  return (
    <div className="halves">
      <progress value={part(drive.copiedBytes)} aria-label={t('dataManagement.copy.copied', 'Copied')} />
      <progress
        value={part(drive.verifiedBytes)}
        aria-label={t('dataManagement.copy.readBack', 'Read back')}
      />
    </div>
  )
}
