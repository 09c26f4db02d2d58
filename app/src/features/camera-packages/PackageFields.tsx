/*
 * Renders the form of one camera package as rows of fields for camera, video, lens control, power
 * and media. The package comes in as a prop and is not copied into local state: a field shows what
 * the package holds and hands its edit to change, which brings a new package back down. Top-level
 * fields are written through set, nested requirements through setPath, and a new camera through
 * withCameraModel. The catalogue decides which modes and codecs are offered, while the summary
 * supplies the watts beside the labels. Both may lag behind or lack what the package holds, so
 * stored values stay visible even if the catalogue does not list them.
 */
import { type ReactNode, useMemo } from 'react'
import { type DevicePower, formatWatts, type PowerSummary } from '@/data/devices'
import {
  allCodecs,
  FRAME_RATES,
  recordingChoices,
  setRequirementPath,
  withCameraModel,
} from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Combobox, Select } from '@/shared/components'
import { DeviceSelectField, useDeviceOptions } from '@/shared/components/DeviceSelectField'
import { BatteryChoice } from '@/shared/components/power'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import type { CameraPackage } from '@/types'
import { DetailField } from './DetailField'
import { DeviceListField } from './DeviceListField'
import { notesOfPackage } from './FieldNote'
import { FieldRow } from './FieldRow'
import { FilterList } from './requirements/MatteboxFilterSection'
import { StorageMediaList } from './requirements/StorageMediaSection'
import { WirelessPlan } from './WirelessPlan'
import './PackageFields.css'

/**
 * The form holds no draft, so an edit that the owner of change drops is not seen in the fields
 * either.
 */
interface PackageFieldsProps {
  cameraPackage: CameraPackage
  /**
   * Must be worked out from the same cameraPackage: the labels look up their watts in
   * summary.devices by field name, without comparing them with the device that is chosen in the
   * field.
   */
  summary: PowerSummary
  /** What the field of special setups opens. */
  setups: ReactNode
  /** Shows the cameras to choose from at once. */
  asksForCamera: boolean
  /** Edits with the same key are one undo step. */
  change: (key: string, update: (before: CameraPackage) => CameraPackage) => void
}

/**
 * Gives the one-line text of a closed detail field. A missing list gives an empty text, and
 * entries without any text are dropped, so that no lone "; " appears. Filters of type "ND" with
 * grade "0.6" and type "Polarizer" without a grade read "ND 0.6; Polarizer". A medium without a
 * quantity counts as one and reads "1×" even if nothing else is filled in.
 */
const summarize = <Entry,>(entries: readonly Entry[] | undefined, textOf: (entry: Entry) => string): string =>
  (entries ?? []).map(textOf).filter(Boolean).join('; ')

/** What the devices of a field draw, beside its label. */
function Draw({ devices, field }: { devices: readonly DevicePower[]; field: DevicePower['field'] }) {
  const { t } = useTranslation()
  // One field can hold several devices, such as the motors of the lens control, so this is a list
  // and not a single match.
  const drawing = devices.filter((device) => device.field === field)
  // Compared with undefined on purpose: a device with a figure of 0 W is known and must not be
  // called unknown.
  const known = drawing.filter(({ watts }) => watts !== undefined)
  // An empty field shows no draw at all, which differs from a chosen device whose draw nobody
  // knows.
  if (!drawing.length) return null
  if (!known.length) return t('cameraPackage.drawUnknown', 'draw unknown')
  // Adds the known figures alone: motors with 12 W, 8 W and no figure give a sum of 20. The
  // default of 0 only satisfies the type, since entries without watts were filtered out above.
  return <b>{formatWatts(known.reduce((sum, { watts = 0 }) => sum + watts, 0))} W</b>
}

/** Every device of a package, in the order in which a camera is built. */
export function PackageFields({ cameraPackage, summary, setups, asksForCamera, change }: PackageFieldsProps) {
  // The markup below calls useDeviceOptions right inside the props of its fields. Those are hooks,
  // so they have to run in the same order on each render: put no early return before the markup,
  // and do not wrap such a field in a condition without moving its call up here first.
  const { t } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  // The camera falls back to an empty text because the lookup of modes and the select field both
  // take a string. The other fields stay undefined if unset and are handled where they are used.
  const { camera = '', sensorMode, recordingResolution, codec, baseFrameRate } = cameraPackage
  // Depends on the camera and the catalogue only, so edits of other fields do not search the
  // catalogue again.
  const { modes, codecs } = useMemo(() => recordingChoices(camera, deviceCatalog), [camera, deviceCatalog])
  // Without codecs for this camera, for instance before one is chosen, the codecs of the whole
  // catalogue are offered, so that the field can still be filled in.
  const offeredCodecs = useMemo(
    () => (codecs.length ? codecs : allCodecs(deviceCatalog)),
    [codecs, deviceCatalog],
  )
  // Writes top-level fields in one edit. The key is made of the field names, so repeated changes
  // of the monitor share the key "monitor", while a new mode has the key
  // "sensorMode,recordingResolution" and is undone as a whole. The fields are merged into the
  // package that the updater receives, not into the one of this render, so an edit made in between
  // is kept.
  const set = (fields: Partial<CameraPackage>) =>
    change(Object.keys(fields).join(), (before) => ({ ...before, ...fields }))
  // The counterpart of set for values inside nested requirements, such as
  // "matteboxFilter.mattebox". The path says where to write and is the undo key as well, so edits
  // of different paths stay separate steps. The lists of media and filters write through it too.
  const setPath = (path: string, value: unknown) =>
    change(path, (before) => setRequirementPath(before, path, value))
  const none = t('cameraPackage.none', 'None')
  // Until the catalogue is read, what a device draws would seem unknown.
  const draw = (field: DevicePower['field']) =>
    deviceCatalog && <Draw devices={summary.devices} field={field} />
  // Called once per field with its name, its label and, where the field has one, its draw. The
  // result is spread into the props of that field. The battery choice gets the function itself,
  // because it renders more than one kind of field.
  const notes = notesOfPackage(cameraPackage, change)
  // Two stored fields feed one list: the sensor mode wins, and the resolution stands in if there
  // is none. It takes || and not ??, because choosing a mode stores an empty text for the field it
  // does not need, and that has to fall through.
  const mode = sensorMode || recordingResolution || ''
  // A stored mode that the camera does not list, perhaps typed for another model, is put in front
  // of the options below. Otherwise the field would hold a value that its own list lacks.
  const isKnownMode = modes.some(({ name }) => name === mode)

  return (
    <div className="package-fields">
      <FieldRow
        id={`project.cameraPackages.package:${cameraPackage.id}.camera`}
        title={t('cameraPackage.rows.camera', 'Camera')}
      >
        <DeviceSelectField
          data-tour="package-camera"
          startsOpen={asksForCamera}
          label={t('cameraPackage.camera', 'Camera')}
          {...notes('camera', t('cameraPackage.camera', 'Camera'), draw('camera'))}
          value={camera}
          noneLabel={none}
          options={useDeviceOptions('cameras')}
          onChange={(name) => change('camera', (before) => withCameraModel(before, name, deviceCatalog))}
        />
        <Combobox
          label={t('cameraPackage.resolution', 'Resolution')}
          wraps
          value={mode || null}
          placeholder={none}
          options={[
            ...(mode && !isKnownMode ? [{ value: mode, label: mode }] : []),
            ...modes.map(({ name, resolution }) => ({
              value: name,
              label: name,
              detail: resolution === name ? undefined : resolution,
            })),
          ]}
          onChange={(name) => {
            // A cleared field gives null, which matches no mode, so the resolution becomes an
            // empty text. The same happens for a name that is not on the list.
            const resolution = modes.find((known) => known.name === name)?.resolution ?? ''
            // The inverse of how mode is read above. A mode named "4K UHD" whose resolution is
            // also "4K UHD" is stored as the resolution alone. "Open Gate" with resolution "4.6K"
            // stores both, and the name is shown because the sensor mode wins. Clearing stores two
            // empty texts, so no old resolution shows through. Both fields must be written
            // together, or a mode would keep the resolution of the one before.
            set({ sensorMode: resolution === name ? '' : (name ?? ''), recordingResolution: resolution })
          }}
        />
        <Combobox
          label={t('cameraPackage.codec', 'Codec')}
          wraps
          value={codec || null}
          placeholder={none}
          options={[...new Set(codec ? [codec, ...offeredCodecs] : offeredCodecs)].map((name) => ({
            value: name,
            label: name,
          }))}
          onChange={(name) => set({ codec: name ?? '' })}
        />
        <Select
          label={t('cameraPackage.frameRate', 'Frame rate')}
          value={baseFrameRate || null}
          placeholder={none}
          options={[
            { value: '', label: none },
            ...[...new Set(baseFrameRate ? [...FRAME_RATES, baseFrameRate] : FRAME_RATES)].map((rate) => ({
              value: rate,
              label: `${rate} fps`,
            })),
          ]}
          onChange={(rate) => set({ baseFrameRate: rate })}
        />
      </FieldRow>
      <FieldRow
        id={`project.cameraPackages.package:${cameraPackage.id}.video`}
        title={t('cameraPackage.rows.video', 'Video')}
      >
        <DeviceSelectField
          label={t('cameraPackage.monitor', 'Monitor')}
          {...notes('monitor', t('cameraPackage.monitor', 'Monitor'), draw('monitor'))}
          value={cameraPackage.monitor ?? ''}
          noneLabel={none}
          options={useDeviceOptions('monitors directorMonitors videoAssist')}
          onChange={(monitor) => set({ monitor })}
        />
        <DeviceSelectField
          label={t('cameraPackage.wirelessTransmitter', 'Wireless video')}
          {...notes(
            'wirelessTransmitter',
            t('cameraPackage.wirelessTransmitter', 'Wireless video'),
            draw('wirelessTransmitter'),
          )}
          value={cameraPackage.wirelessTransmitter ?? ''}
          noneLabel={none}
          options={useDeviceOptions('video iosVideo')}
          onChange={(wirelessTransmitter) => set({ wirelessTransmitter })}
        />
        <WirelessPlan cameraPackage={cameraPackage} change={change} />
        <DeviceSelectField
          label={t('cameraPackage.gimbal', 'Gimbal')}
          {...notes('gimbal', t('cameraPackage.gimbal', 'Gimbal'))}
          value={cameraPackage.gimbal ?? ''}
          noneLabel={none}
          options={useDeviceOptions('gimbals')}
          onChange={(gimbal) => set({ gimbal })}
        />
        <DeviceSelectField
          label={t('cameraPackage.ringGrip', 'Ring grip')}
          {...notes('ringGrip', t('cameraPackage.ringGrip', 'Ring grip'))}
          value={cameraPackage.ringGrip ?? ''}
          noneLabel={none}
          options={useDeviceOptions('accessories.rigging accessories.cameraSupport').filter(({ label }) =>
            /ring.?grip/i.test(label),
          )}
          onChange={(ringGrip) => set({ ringGrip })}
        />
      </FieldRow>
      <FieldRow
        id={`project.cameraPackages.package:${cameraPackage.id}.lensControl`}
        title={t('cameraPackage.rows.lensControl', 'Lens control')}
      >
        <DeviceListField
          label={t('cameraPackage.fizMotors', 'FIZ motors')}
          {...notes('fizMotors', t('cameraPackage.fizMotors', 'FIZ motors'), draw('fizMotors'))}
          addLabel={t('cameraPackage.addMotor', 'Add motor')}
          tables="fiz.motors"
          value={cameraPackage.fizMotors}
          onChange={(fizMotors) => set({ fizMotors })}
        />
        <DeviceListField
          label={t('cameraPackage.fizControllers', 'FIZ controllers')}
          {...notes(
            'fizControllers',
            t('cameraPackage.fizControllers', 'FIZ controllers'),
            draw('fizControllers'),
          )}
          addLabel={t('cameraPackage.addController', 'Add controller')}
          tables="fiz.controllers fiz.handUnits"
          value={cameraPackage.fizControllers}
          onChange={(fizControllers) => set({ fizControllers })}
        />
        <DeviceSelectField
          label={t('cameraPackage.distanceSensor', 'Distance sensor')}
          {...notes(
            'distanceSensor',
            t('cameraPackage.distanceSensor', 'Distance sensor'),
            draw('distanceSensor'),
          )}
          value={cameraPackage.distanceSensor ?? ''}
          noneLabel={none}
          options={useDeviceOptions('fiz.distance')}
          onChange={(distanceSensor) => set({ distanceSensor })}
        />
      </FieldRow>
      <FieldRow
        id={`project.cameraPackages.package:${cameraPackage.id}.power`}
        title={t('cameraPackage.rows.power', 'Power')}
      >
        <BatteryChoice {...{ cameraPackage, summary }} withCount onChange={set} fieldProps={notes} />
      </FieldRow>
      <FieldRow
        id={`project.cameraPackages.package:${cameraPackage.id}.media`}
        title={t('cameraPackage.rows.media', 'Media, filters')}
      >
        <DetailField
          inDialog
          label={t('cameraPackage.media', 'Media')}
          summary={summarize(cameraPackage.storageMedia, ({ quantity, brandCapacity, mediaType }) =>
            [`${quantity ?? 1}×`, brandCapacity, mediaType].filter(Boolean).join(' '),
          )}
        >
          <StorageMediaList {...{ cameraPackage, set: setPath }} />
        </DetailField>
        <DeviceSelectField
          label={t('cameraPackage.mattebox', 'Matte box')}
          value={cameraPackage.matteboxFilter?.mattebox ?? ''}
          noneLabel={none}
          options={useDeviceOptions('accessories.matteboxes')}
          onChange={(mattebox) => setPath('matteboxFilter.mattebox', mattebox)}
        />
        <DetailField
          inDialog
          label={t('cameraPackage.filters', 'Filters')}
          summary={summarize(cameraPackage.matteboxFilter?.filters, ({ type, grade }) =>
            [type, grade].filter(Boolean).join(' '),
          )}
        >
          <FilterList {...{ cameraPackage, set: setPath }} />
        </DetailField>
        <DetailField
          inDialog
          label={t('cameraPackage.specialSetups', 'Special setups')}
          summary={summarize(cameraPackage.specialSetups, ({ name, notes }) =>
            [name, notes].filter(Boolean).join(', '),
          )}
        >
          {setups}
        </DetailField>
      </FieldRow>
    </div>
  )
}
