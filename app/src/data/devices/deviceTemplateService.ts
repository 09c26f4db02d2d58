/*
 * Offers ready-made device descriptions and turns one of them into a new custom library item. The
 * templates are built once when the module loads and are looked up by category or by id.
 * createFromTemplate lays the given values over the presets, has them converted to structured
 * attributes and asks getAttributeConfig for the type of those still empty. That config rests on
 * inputFor, which picks a form control from the attribute's name, so an empty value needs no guess
 * at its type.
 */
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import type { DeviceAttributeType, LibraryItem, OpenRecord } from '@/types'
import { formatDisplayName, getUnit } from './attributeNames'
import { splitAttributeValues } from './attributeValues'
import { getAttributeCategory } from './deviceCategories'
import { deviceSchemas } from './deviceSchemas'
import { SchemaLoader } from './SchemaLoader'
import { convertToStructuredAttributes } from './stockLibraryService'

export interface DeviceTemplate {
  id: string
  /** English; screens look it up in "deviceTemplates". */
  name: string
  category: string
  /**
   * Missing for a place without a dot, such as 'cameras'; 'accessories.cages' gives 'cages'.
   */
  subcategory?: string
  /** Attributes with their preset; the empty ones are for the user to fill in. */
  attributes: OpenRecord
}

/**
 * Lays the template's own attributes over the presets: 'light-cob-daylight' gets an empty
 * colorTemperature from light and replaces it with '5600 K', while weight and power draw stay
 * empty. A replaced key keeps the position it had in the presets.
 */
const template = (
  id: string,
  name: string,
  place: string,
  attributes: OpenRecord,
  presets: OpenRecord = {},
): DeviceTemplate => {
  // 'accessories.cables_power' becomes category 'accessories' and subcategory 'cables_power'. A
  // third part would be dropped.
  const [category = '', subcategory] = place.split('.')
  return { id, name, category, subcategory, attributes: { ...presets, ...attributes } }
}

/**
 * Also spread into light and screen, so a key added here reaches the lights and monitors as well
 * as the camera, the recorder and the gimbal.
 */
const draw = { powerDrawWatts: '', weight_g: '' }
const light = { colorTemperature: '', ...draw }
const battery = { capacity: '', pinA: '', dtapA: '', weight_g: '' }
const screen = { screenSizeInches: '', brightnessNits: '', ...draw }
const lens = { lensType: 'spherical', tStop: '', imageCircleMm: '', frontDiameterMm: '', weight_g: '' }
/**
 * template copies presets one level deep, so the cable templates share this one connectors array.
 * It must not be changed in place.
 */
const cable = { connectors: [], lengthM: '' }
const support = { mount: '', weight_g: '' }

/**
 * Ids have to be unique: for a repeated one getTemplate would return the first entry,
 * getTemplatesByCategory the last.
 */
const templates: readonly DeviceTemplate[] = [
  template('camera-cinema', 'Cinema camera', 'cameras', { sensorSize: '', requiredImageCircleMm: '' }, draw),
  template(
    'light-cob-daylight',
    'COB LED, daylight',
    'lights',
    { type: 'LED spot', colorTemperature: '5600 K' },
    light,
  ),
  template(
    'light-cob-bicolor',
    'COB LED, bi-color',
    'lights',
    { type: 'LED spot', colorTemperature: '2700–6500 K' },
    light,
  ),
  template('light-led-panel', 'LED panel', 'lights', { type: 'LED panel' }, light),
  template('light-led-tube', 'LED tube', 'lights', { type: 'LED tube' }, light),
  template('battery-v-mount', 'V-Mount battery', 'batteries', { mount_type: 'V-Mount' }, battery),
  template('battery-gold-mount', 'Gold-Mount battery', 'batteries', { mount_type: 'Gold-Mount' }, battery),
  template('battery-b-mount', 'B-Mount battery', 'batteries', { mount_type: 'B-Mount' }, battery),
  template('monitor-director', 'Director’s monitor', 'directorMonitors', screen),
  template('monitor-on-camera', 'On-camera monitor', 'monitors', screen),
  template('lens-prime', 'Prime lens', 'lenses', lens),
  template('lens-zoom', 'Zoom lens', 'lenses', { lengthMm: '' }, lens),
  template('cable-power', 'Power cable', 'accessories.cables_power', cable),
  template('cable-video', 'Video cable', 'accessories.cables_video', cable),
  template('cable-fiz', 'FIZ cable', 'accessories.cables_fiz', cable),
  template('support-tripod', 'Tripod', 'accessories.cameraSupport', { type: 'tripod' }, support),
  template(
    'support-tripod-head',
    'Tripod head',
    'accessories.cameraSupport',
    { type: 'fluid-head' },
    support,
  ),
  template('support-production-cart', 'Production cart', 'carts', { weight_g: '' }),
  template('accessory-matte-box', 'Matte box', 'accessories.matteboxes', {
    rodStandard: '15mm',
    weight_g: '',
  }),
  template('accessory-charger', 'Charger', 'accessories.chargers', { mount: 'V-Mount', slots: 2 }),
  template('accessory-cage', 'Cage', 'accessories.cages', { compatibleCameras: [], weight_g: '' }),
  template('accessory-media', 'Recording media', 'media', { supportedMedia: [], capacityGB: '' }),
  template('audio-recorder', 'Audio recorder', 'audio', { type: 'Recorder' }, draw),
  template('audio-microphone', 'Microphone', 'audio', { type: 'Microphone', connectors: [], weight_g: '' }),
  template('stabilizer-gimbal', 'Gimbal', 'gimbals', draw),
]

export type AttributeInput = 'number' | 'boolean' | 'select' | 'multiselect' | 'tags' | 'object' | 'text'

export interface AttributeConfig {
  name: string
  displayName: string
  unit: string
  category: string
  type: DeviceAttributeType
  /** The control that fits the value. */
  input: AttributeInput
}

/**
 * This list and the next ones steer inputFor. A new attribute that is in none of them, has no unit
 * and no yes-or-no prefix becomes a plain text field.
 */
const choices = ['mount_type', 'mount', 'lensType', 'rodStandard', 'sensorSize', 'type', 'powerSource']
const lists = [
  'compatibleCameras',
  'connectors',
  'grades',
  'recordingCodecs',
  'resolutions',
  'supportedMedia',
]
const numbers = ['slots', 'tStop', 'stockValue']
/**
 * Collects the group names of all schemas, so a name counts as a group whatever the category of
 * the device at hand.
 */
const groups = new Set(Object.values(deviceSchemas).flatMap((schema) => Object.keys(schema.groups)))

/**
 * The first test that fits decides, so a schema group wins over an entry of the same name in the
 * lists.
 */
function inputFor(name: string): AttributeInput {
  if (groups.has(name)) return 'object'
  if (choices.includes(name)) return 'select'
  if (lists.includes(name)) return 'multiselect'
  if (name === 'aliases' || name === 'frameRates') return 'tags'
  // The prefix needs a capital after it: 'hasTimecode' would be a yes or no, 'issue' would not.
  // wirelessTx and clampOn have no such prefix and are therefore named outright.
  if (/^(is|has|needs)[A-Z]/.test(name) || name === 'wirelessTx' || name === 'clampOn') return 'boolean'
  // A unit marks a number; the names in numbers count as such whether or not getUnit knows a unit
  // for them.
  return numbers.includes(name) || getUnit(name) ? 'number' : 'text'
}

/**
 * The Record type makes the compiler ask for an entry here whenever AttributeInput gains a member.
 */
const typeOfInput: Record<AttributeInput, DeviceAttributeType> = {
  number: 'number',
  boolean: 'boolean',
  select: 'string',
  text: 'string',
  multiselect: 'array',
  tags: 'array',
  object: 'array',
}

/** Starting points for the devices that users describe themselves. */
export const deviceTemplateService = {
  // Compares the main category, so 'accessories' brings cables, tripods, chargers and cages
  // together. An unknown category gives an empty record.
  getTemplatesByCategory: (category: string): Record<string, DeviceTemplate> =>
    Object.fromEntries(
      templates
        .filter((template) => template.category === category)
        .map((template) => [template.id, template]),
    ),

  getTemplate: (id: string): DeviceTemplate | null =>
    templates.find((template) => template.id === id) ?? null,

  /** A new custom device; what is given replaces the presets. Null for an unknown template. */
  createFromTemplate(id: string, values: Partial<LibraryItem> = {}): LibraryItem | null {
    // Goes through the service's name and not through this, so the method also works when it is
    // passed around on its own.
    const template = deviceTemplateService.getTemplate(id)
    if (!template) return null
    const { category, subcategory, attributes } = template
    // Reduces the given attributes to plain values by name, so that they can be spread over those
    // of the template.
    const given = splitAttributeValues(values.attributes).values
    // The order of the spreads sets who wins. Given values replace the blank texts and the
    // template's category, but id, the two flags, the date and the attributes come later, so a
    // given id does not survive. For 'accessory-charger' with slots 4, { mount: 'V-Mount', slots:
    // 2 } ends as mount 'V-Mount' and slots 4. An empty value cannot show its type, so there the
    // attribute's name supplies it.
    return {
      name: '',
      brand: '',
      model: '',
      details: '',
      category,
      subcategory,
      ...values,
      id: generateId(),
      isCustom: true,
      isStock: false,
      dateAdded: nowIso(),
      attributes: convertToStructuredAttributes({ ...attributes, ...given }).map((attribute) =>
        attribute.value === ''
          ? { ...attribute, type: deviceTemplateService.getAttributeConfig(attribute.name).type }
          : attribute,
      ),
    }
  },

  getAttributeConfig(name: string): AttributeConfig {
    // Both input and type come from this one result, so the control and the stored type cannot
    // drift apart.
    const input = inputFor(name)
    return {
      name,
      displayName: formatDisplayName(name),
      unit: getUnit(name),
      category: getAttributeCategory(name),
      type: typeOfInput[input],
      input,
    }
  },

  /** Texts that stock devices of any category have there. */
  getValueSuggestions: (name: string): string[] => SchemaLoader.getAttributeSuggestions(undefined, name),
}
