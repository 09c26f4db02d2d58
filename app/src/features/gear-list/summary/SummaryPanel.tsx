/*
 * Shows, for one camera at a time, the draw of its devices, the load on its battery outputs and
 * the runtime, with the compatibility warnings below in either case. The panel reads the project's
 * settings, derives the tabs from them and hands the active package to the view of its power.
 * There summarizePower does the sums from the package and the device catalogue, and its result is
 * split into lines per kind of device, load scales and battery figures. Only the chosen tab is
 * state of its own; the rest is derived again when settings or catalogue change.
 */
import {
  Aperture,
  Camera,
  type LucideIcon,
  Monitor,
  OctagonAlert,
  RadioTower,
  Ruler,
  SlidersHorizontal,
  TriangleAlert,
} from 'lucide-react'
import { memo, useMemo, useState } from 'react'
import { Link } from 'react-router'
import {
  type DevicePower,
  describeFigures,
  formatCurrent,
  formatRuntime,
  formatWatts,
  loadFigures,
  type PowerStatus,
  powerStatuses,
  summarizePower,
} from '@/data/devices'
import { allCameraPackages, listCameraPackageLetters } from '@/data/projects'
import { type Translate, useTranslation } from '@/i18n'
import { BatteryStrip, cameraClass, Scale, StatusMark, Tabs, Tape } from '@/shared/components'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { useBatteriesOnList } from '@/shared/hooks/projects/useBatteriesOnList'
import type { CameraPackage, ProjectSettings } from '@/types'
import { useGearList, useHolder } from '../gearListView'
import { CompatibilityWarnings } from './CompatibilityWarnings'
import './SummaryPanel.css'

/**
 * One shared object, so that a project without settings gives the same reference at each render. A
 * literal inside the selector would be new each time, and the memo on settings would never hold.
 */
const noSettings: ProjectSettings = {}

/** What each camera draws, how long it runs, and what on the list does not fit together. */
export const SummaryPanel = memo(function SummaryPanel() {
  const { t } = useTranslation()
  const settings = useHolder((project) => project?.settings ?? noSettings)
  const cameras = useMemo(() => listCameraPackageLetters({ settings }), [settings])
  const [chosenId, setChosenId] = useState('')
  // No tab is chosen at first, so '' matches no camera and the first one shows. The same fallback
  // takes over when the chosen camera leaves the list, so chosenId needs no cleaning up.
  const active = cameras.find(({ id }) => id === chosenId) ?? cameras[0]
  // Tabs and packages come from two lists that are joined by id. With no camera, or no package for
  // it, the hint with the link takes the place of the tabs.
  const activePackage = allCameraPackages({ settings }).find(({ id }) => id === active?.id)

  return (
    <aside className="ui-card pwr" aria-label={t('gearList.summary.title', 'Cameras')}>
      {active && activePackage ? (
        <Tabs
          label={t('gearList.summary.title', 'Cameras')}
          activeId={active.id}
          onSelect={setChosenId}
          className="ptabs"
          tabs={cameras.map(({ id, index, letter, name }) => ({
            id,
            label: name,
            icon: <Tape camera={index} letter={letter} size="md" decorative />,
            cameraClass: cameraClass(index),
          }))}
        >
          <CameraPower cameraPackage={activePackage} letter={active.letter} />
        </Tabs>
      ) : (
        <div className="hint">
          <p className="secondary">
            {t('gearList.summary.empty', 'Choose a camera to see its draw and how long a battery lasts.')}
          </p>
          <Link className="ui-button" to="?tab=camera-package">
            {t('gearList.summary.choose', 'Choose a camera')}
          </Link>
        </div>
      )}
      <CompatibilityWarnings />
    </aside>
  )
})

/**
 * The Record type asks for an icon for each possible field, so a new kind of device does not
 * compile until it has one here.
 */
const icons: Record<DevicePower['field'], LucideIcon> = {
  camera: Camera,
  monitor: Monitor,
  wirelessTransmitter: RadioTower,
  distanceSensor: Ruler,
  fizMotors: Aperture,
  fizControllers: SlidersHorizontal,
}

/** The motors of a camera, and other devices of one kind, share a line. */
function linesOf(devices: readonly DevicePower[]) {
  // A Map keeps the order of first insertion, so a line stands where the first device of its kind
  // came. Its watts stay undefined until one device of the line has a known draw.
  const lines = new Map<DevicePower['field'], { names: string[]; watts?: number }>()
  for (const { field, name, watts } of devices) {
    const line = lines.get(field) ?? { names: [] }
    // An unknown draw leaves the sum as it is. Motors with 5 W, unknown and 7 W give 5, 5 and then
    // 12; a line of unknown draws only stays undefined and shows a dash instead of a zero.
    lines.set(field, {
      names: [...line.names, name],
      watts: watts === undefined ? line.watts : (line.watts ?? 0) + watts,
    })
  }
  return [...lines]
}

function CameraPower({ cameraPackage, letter }: { cameraPackage: CameraPackage; letter: string }) {
  const { t } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  // This also runs while the catalogue is not there yet; the early return below then drops the
  // result. That return has to stay behind the hooks, because React needs the same hooks in the
  // same order at each render.
  const power = useMemo(() => summarizePower(cameraPackage, deviceCatalog), [cameraPackage, deviceCatalog])
  const { holder } = useGearList()
  const onList = useBatteriesOnList(holder.id, letter, cameraPackage)
  // Without a battery the optional chain gives undefined, so this is false and the misfit notice
  // stays away. When it is true, the notice replaces both the pin and the D-Tap scale.
  const isMisfit = power.battery?.misfits !== undefined
  const { pinStatus, dtapStatus } = powerStatuses(t, power)
  const { missing } = describeFigures(t, power)
  // Until the catalogue is read, every device would seem to draw nothing.
  if (!deviceCatalog) return <div className="loading" />
  return (
    <>
      <ul>
        {linesOf(power.devices).map(([field, { names, watts }]) => {
          const Icon = icons[field]
          return (
            <li key={field}>
              <Icon />
              <span className="grow clip" title={names.join(', ')}>
                {names.join(', ')}
              </span>
              <span>{watts === undefined ? '–' : formatCurrent(watts)}</span>
            </li>
          )
        })}
        <li className="sum">
          <span className="grow">{t('gearList.summary.total', 'Total draw')}</span>
          <b>
            {formatWatts(power.totalWatts)}
            <small> W</small>
          </b>
        </li>
      </ul>
      {missing && <p className="missing">{missing}</p>}
      {isMisfit ? (
        <section className="misfit">
          <OctagonAlert />
          <p>{pinStatus.text}</p>
        </section>
      ) : (
        power.battery && <LoadScale caption={t('gearList.summary.pins', 'Pins')} status={pinStatus} />
      )}
      {!isMisfit && power.dtap && (
        <LoadScale caption={t('gearList.summary.dtap', 'D-Tap')} status={dtapStatus} />
      )}
      {power.runtimeHours !== undefined && (
        <>
          <section className="run">
            <div>
              <div className="caps">{t('gearList.summary.runtime', 'Runtime')}</div>
              <b>{formatRuntime(power.runtimeHours)}</b>
              <p className="muted clip" title={cameraPackage.battery}>
                {cameraPackage.battery}
              </p>
            </div>
            <div>
              <div className="caps">{t('gearList.summary.batteries', 'Batteries (10h)')}</div>
              <b>{power.batteriesNeeded}</b>
              <p className="muted">
                {onList.cameras > 1
                  ? t('gearList.summary.onListShared', '{count} on the list for {cameras} cameras', {
                      count: onList.units,
                      cameras: onList.cameras,
                    })
                  : t('gearList.summary.onList', '{count} on the list', { count: onList.units })}
              </p>
            </div>
          </section>
          <div className="batt">
            <BatteryStrip runtimeHours={power.runtimeHours} />
          </div>
        </>
      )}
    </>
  )
}

/**
 * Turns a power status into the style class, icon and sentence of a load line. The level alone
 * decides which case applies; the figures only fill the placeholders.
 */
function describeLoad(t: Translate, { level, load }: PowerStatus) {
  // The empty object satisfies the types: LoadScale returns before it calls this when there is no
  // load.
  const { current, max: limit } = loadFigures(load ?? {})
  const values = { current, limit }
  switch (level) {
    case 'exceeded':
      return {
        look: 'canceled',
        icon: <OctagonAlert />,
        text: t('gearList.summary.over', '{current} of {limit} A, too much', values),
      }
    case 'near':
      return {
        look: 'requested',
        icon: <TriangleAlert />,
        text: t('gearList.summary.near', '{current} of {limit} A, near the limit', values),
      }
    case 'ok':
      return {
        look: 'approved',
        icon: <StatusMark level="full" />,
        text: t('gearList.summary.ok', '{current} of {limit} A', values),
      }
    // Uses the same sentence as 'ok' but has no mark and takes the neutral look, so the figures
    // stand there without a sign of approval.
    case 'partial':
      return {
        look: 'needed',
        icon: null,
        text: t('gearList.summary.ok', '{current} of {limit} A', values),
      }
    // Any other level ends here, and the sentence names only the current.
    default:
      return {
        look: 'needed',
        icon: null,
        text: t('gearList.summary.noLimit', '{current} A, limit not known', values),
      }
  }
}

function LoadScale({ caption, status }: { caption: string; status: PowerStatus }) {
  const { t } = useTranslation()
  const { load } = status
  // A missing load and a current of 0 both render nothing, so callers may pass a status without
  // checking it first. The translation hook stands above this return, since hooks may not be
  // skipped.
  if (!load?.current) return null
  const { look, icon, text } = describeLoad(t, status)
  return (
    <section>
      <div className="line justify-between">
        <span className="caps">{caption}</span>
        <span className={`ui-status ${look}`}>
          {icon}
          {text}
        </span>
      </div>
      {load.limit && <Scale value={load.current} limit={load.limit} unit="A" />}
    </section>
  )
}
