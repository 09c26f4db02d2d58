/*
 * Compares the power needs of a project's cameras in a table and adds them up below it. The caller
 * brings a finished power summary with each camera; nothing is looked up in the catalogue here.
 * Cells read that summary, the footer sums draw and batteries, and two lines beneath name the
 * devices missing from the draw and the batteries to bring by type. Choosing a row only reports
 * its id through onOpen, and the caller returns the new currentId.
 */
import {
  describeFigures,
  formatRuntime,
  formatWatts,
  type PowerStatus,
  type PowerSummary,
  powerStatuses,
  verdictOf,
} from '@/data/devices'
import { useTranslation } from '@/i18n'
import { Badge, type Column, Table, Tape } from '@/shared/components'
import type { ProjectCamera } from '../projectCameras'
import { plannedBatteries } from './plannedBatteries'
import './AllCamerasPower.css'

/**
 * The summary must belong to the cameraPackage beside it, since the cells take the camera's name
 * from one and its figures from the other.
 */
export interface PoweredCamera extends ProjectCamera {
  summary: PowerSummary
}

interface AllCamerasPowerProps {
  cameras: readonly PoweredCamera[]
  currentId: string
  onOpen: (id: string) => void
}

/**
 * Has only the levels that need a colour. Another level finds no entry, and its verdict is shown
 * without a class; the cast where this is read merely allows that lookup.
 */
const tones = { near: 'text-warning', exceeded: 'text-error', misfit: 'text-error' } as const

/** Batteries by type, as they are ordered: "16× V-Mount 150 Wh". */
function countBatteries(cameras: readonly PoweredCamera[]): [string, number][] {
  // A Map keeps the order in which types first appear, so the list follows the order of the
  // cameras.
  const counts = new Map<string, number>()
  for (const camera of cameras) {
    const { battery } = camera.cameraPackage
    const count = plannedBatteries(camera)
    // Cameras without a battery, or without a planned count, add no entry. Two cameras with 10 and
    // 6 of the same type give one entry of 16.
    if (battery && count) counts.set(battery, (counts.get(battery) ?? 0) + count)
  }
  return [...counts]
}

/** All cameras of a project side by side, with what they need together. */
export function AllCamerasPower({ cameras, currentId, onOpen }: AllCamerasPowerProps) {
  const { t } = useTranslation()
  const verdict = ({ level }: PowerStatus) => (
    <span className={tones[level as keyof typeof tones]}>{verdictOf(t, level)}</span>
  )
  // The footer below has one cell for each of these six columns, in the same order. A column that
  // is added or moved here needs the same change there.
  const columns: Column<PoweredCamera>[] = [
    {
      id: 'camera',
      label: t('cameraPackage.camera', 'Camera'),
      render: ({ index, letter, name, isTemporary, cameraPackage }) => (
        <span className="line">
          <Tape camera={index} letter={letter} decorative />
          <b>{name}</b>
          <span className="muted clip desk">{cameraPackage.camera}</span>
          {isTemporary && <Badge tone="warning">{t('cameraPackage.temporary', 'Temporary')}</Badge>}
        </span>
      ),
    },
    {
      id: 'draw',
      label: 'W',
      isNumber: true,
      render: ({ summary }) => formatWatts(summary.totalWatts),
    },
    {
      id: 'runtime',
      label: t('powerSummary.metric.runtime', 'Runtime'),
      isNumber: true,
      // Tests for undefined, so that a runtime of 0 would still be formatted and not pass for
      // unknown.
      render: ({ summary: { runtimeHours } }) =>
        runtimeHours === undefined ? '–' : formatRuntime(runtimeHours),
    },
    {
      id: 'pins',
      label: t('powerSummary.compatibility.pinsLabel', 'Pins'),
      isExtra: true,
      render: ({ summary }) => verdict(powerStatuses(t, summary).pinStatus),
    },
    {
      id: 'dtap',
      label: t('powerSummary.compatibility.dtapLabel', 'D-Tap'),
      isExtra: true,
      // A D-Tap verdict needs a D-Tap figure and a battery without misfits. Otherwise a dash
      // stands here, and the pins column still gives its verdict.
      render: ({ summary }) =>
        summary.dtap && summary.battery?.misfits === undefined
          ? verdict(powerStatuses(t, summary).dtapStatus)
          : '–',
    },
    {
      id: 'batteries',
      label: t('powerSummary.batteries', 'Batteries'),
      isNumber: true,
      // A planned count of 0 is shown as 0 here, whereas the footer turns a sum of 0 into a dash.
      render: (camera) => plannedBatteries(camera) ?? '–',
    },
  ]
  const batteries = countBatteries(cameras)
  // The same device can occur for several cameras, so this list may hold a name more than once.
  const unknownDraws = cameras.flatMap(({ summary }) => summary.unknownDraws)
  // Only the sentence on missing devices is wanted, hence the empty list of estimates.
  const { missing } = describeFigures(t, { unknownDraws, estimated: [] })
  // Counts a missing figure as 0: cameras with 4, none and 6 batteries give 10. The draw can
  // therefore be lower than the real one, which is why the line on missing devices follows the
  // table.
  const total = (read: (camera: PoweredCamera) => number | undefined) =>
    cameras.reduce((sum, camera) => sum + (read(camera) ?? 0), 0)
  return (
    <section className="ui-card all-cameras">
      <h2>{t('powerSummary.allCameras', 'All cameras')}</h2>
      <Table
        label={t('powerSummary.allCameras', 'All cameras')}
        columns={columns}
        rows={cameras}
        currentId={currentId}
        onOpen={({ id }) => onOpen(id)}
        footer={[
          t('powerSummary.together', 'Together'),
          formatWatts(total(({ summary }) => summary.totalWatts)),
          '',
          '',
          '',
          total(plannedBatteries) || '–',
        ]}
      />
      {missing && <p className="muted">{missing}</p>}
      {batteries.length > 0 && (
        <p>
          {batteries.map(([name, count]) => (
            <span key={name}>
              <b>{count}×</b> {name}
            </span>
          ))}
        </p>
      )}
    </section>
  )
}
