import { isRecord } from '@/shared/utils/plain'
import {
  exactly,
  list,
  mapRecords,
  numberOrNull,
  oneOrMoreTexts,
  record,
  text,
  texts,
  withFields,
  withShapes,
} from '@/shared/utils/shape'
import type { CameraPackage, OpenRecord, SetupTransition, SpecialSetup, Stored } from '@/types'
import { normalizeMonitoring } from './monitoringShape'

const flag = (value: unknown) => value === true

/** A section whose unknown fields stay. */
const section = (value: unknown, fields: (stored: OpenRecord) => OpenRecord): OpenRecord => {
  const stored = record(value)
  return withFields(stored, fields(stored))
}

/** A section that holds exactly its own fields. */
const strictSection = <T extends object>(value: unknown, fields: (stored: OpenRecord) => T): T =>
  exactly(value, fields(record(value)))

const normalizeSpecialSetup = (setup: SpecialSetup): SpecialSetup =>
  withFields(setup, {
    name: text(setup.name),
    items: list(setup.items),
    gearItems: list(setup.gearItems),
    cables: list(setup.cables),
  })

/** Ids follow from the setups, so that two devices give the same ones to what has none. */
const normalizeTransition = (transition: SetupTransition): SetupTransition =>
  withFields(transition, {
    id: text(transition.id) || `${text(transition.fromSetupId)}>${text(transition.toSetupId)}`,
    steps: mapRecords<SetupTransition['steps'][number]>(transition.steps, (step) =>
      withFields(step, { id: text(step.id) || `step-${Number(step.order) || 0}`, text: text(step.text) }),
    ),
  })

const deviceFields = {
  camera: 'text',
  monitor: 'text',
  wirelessTransmitter: 'text',
  distanceSensor: 'text',
  gimbal: 'text',
  ringGrip: 'text',
  batteryPlate: 'text',
  battery: 'text',
  batteryHotswap: 'text',
  viewfinder: 'text',
  fizMotors: 'texts',
  fizControllers: 'texts',
  _offList: 'texts',
  startDate: 'text',
  endDate: 'text',
} as const

/** Gives a package every section that its screens and papers read; wherever it is stored, this is its one shape. */
export function normalizeCameraPackage<T extends Partial<CameraPackage>>(
  cameraPackage: T,
): T & CameraPackage {
  if (!isRecord(cameraPackage)) return cameraPackage as T & CameraPackage
  const stored: Stored<Partial<CameraPackage>> = withShapes<Partial<CameraPackage>>(
    cameraPackage,
    deviceFields,
  )
  return withFields(stored, {
    label: text(stored.label),
    specialSetups: mapRecords(stored.specialSetups, normalizeSpecialSetup),
    setupTransitions: mapRecords(stored.setupTransitions, normalizeTransition),
    storageMedia: mapRecords<OpenRecord>(stored.storageMedia, (medium) => medium),
    aspectRatio: list(stored.aspectRatio),
    diagramAvailable: flag(stored.diagramAvailable),
    videoDistribution: strictSection(stored.videoDistribution, (value) => ({
      transmitter: text(value.transmitter),
      backup: text(value.backup),
      receivers: text(value.receivers),
      channel: text(value.channel),
    })),
    cameraSupportSystem: strictSection(stored.cameraSupportSystem, (value) => ({
      systemType: text(value.systemType),
      bodyRig: text(value.bodyRig),
      vest: text(value.vest),
      vestSize: text(value.vestSize),
      zAxisArm: text(value.zAxisArm),
      mount: text(value.mount),
      accessories: list<string>(value.accessories),
    })),
    rigging: section(stored.rigging, (value) => ({
      scenarios: texts(value.scenarios),
      cameraHandle: oneOrMoreTexts(value.cameraHandle),
      viewfinderExtension: text(value.viewfinderExtension),
    })),
    matteboxFilter: section(stored.matteboxFilter, (value) => ({
      mattebox: text(value.mattebox),
      filters: list(value.filters),
    })),
    userButtons: section(stored.userButtons, (value) => ({
      camera: list(value.camera),
      onboardMonitor: list(value.onboardMonitor),
      viewfinder: list(value.viewfinder),
    })),
    monitoring: normalizeMonitoring(stored.monitoring),
    tripodPreferences: strictSection(stored.tripodPreferences, (value) => ({
      headBrand: text(value.headBrand),
      bowlType: text(value.bowlType),
      tripodTypes: list<string>(value.tripodTypes),
      spreaderPreference: text(value.spreaderPreference),
    })),
    recordingResolution: text(stored.recordingResolution),
    sensorMode: text(stored.sensorMode),
    codec: text(stored.codec),
    colorSpace: text(stored.colorSpace),
    gamma: text(stored.gamma),
    baseFrameRate: text(stored.baseFrameRate),
    recordingFrameRate: numberOrNull(stored.recordingFrameRate),
    slowMotion: strictSection(stored.slowMotion, (value) => ({
      enabled: flag(value.enabled),
      recordingResolution: text(value.recordingResolution),
      sensorMode: text(value.sensorMode),
      aspectRatio: list<string>(value.aspectRatio),
      baseFrameRate: text(value.baseFrameRate),
      recordingFrameRate: numberOrNull(value.recordingFrameRate),
    })),
  }) as Partial<CameraPackage> as T & CameraPackage
}
