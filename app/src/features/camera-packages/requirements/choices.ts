/** What the sections offer beyond `utils/requirementOptions`. The stored value is the text itself. */
export const DELIVERY_RESOLUTIONS = [
  '1920 × 1080 (HD)',
  '2048 × 1080 (2K)',
  '3840 × 2160 (UHD)',
  '4096 × 2160 (4K)',
  '7680 × 4320 (8K UHD)',
  '1080 × 1920',
]

/**
 * Changing a text here does not change what projects have stored. `ChoiceGroup` and `ChoiceSelect`
 * still list such an old value, after the offered ones.
 */
export const DELIVERY_CODECS = [
  'ProRes 4444 XQ',
  'ProRes 4444',
  'ProRes 422 HQ',
  'DNxHR HQX',
  'XAVC',
  'H.264',
  'H.265',
  'DCP (JPEG 2000)',
  'IMF',
]

export const DELIVERY_COLOR_SPACES = [
  'Rec. 709',
  'Rec. 2020',
  'Rec. 2100 PQ',
  'Rec. 2100 HLG',
  'DCI-P3',
  'ACES',
]

export const SUPPORT_SYSTEMS = ['Easyrig', 'Steadicam', 'Trinity', 'Gimbal', 'Body rig', 'Shoulder rig']

export const SPREADERS = ['Ground spreader', 'Mid-level spreader', 'No spreader']

export const FILTER_SIZES = [
  '4x5.65',
  '4x4',
  '5x5',
  '6x6',
  '6.6x6.6',
  '138 mm',
  '114 mm',
  '95 mm',
  '82 mm',
  '77 mm',
]

/**
 * `ChoiceSelect` puts a blank option in front by itself, so the list needs none for "any".
 */
export const TRANSMISSIONS = ['Automatic', 'Manual']

/**
 * Offered through `ChoiceGroup`, so a vehicle can have several. They are stored in the order of
 * ticking, not in this one.
 */
export const SHELVES = ['Left', 'Right', 'Bulkhead']

/**
 * One per journey; the select shows them in this order.
 */
export const TRAVEL_MODES = ['Truck', 'Van', 'Car', 'Train', 'Flight', 'Ferry', 'Courier']

/** Ids with their English words. */
export const SCOPES = {
  waveform: 'Waveform',
  vectorscope: 'Vectorscope',
  histogram: 'Histogram',
  parade: 'Parade',
}

/**
 * The keys are ids and the values the English words, unlike the lists above where both are one
 * text.
 */
export const EXPOSURE_AIDS = { '': 'None', falseColor: 'False Color', zebra: 'Zebra' }

export const MASK_OPACITIES = ['25%', '50%', '75%', '100%']

export const STATUS_MODES = { shown: 'Shown', hidden: 'Hidden', selected: 'Only these' }

export const STATUS_PARTS = [
  'Battery',
  'Timecode',
  'Frame rate',
  'Shutter',
  'Exposure index',
  'White balance',
  'ND',
  'Media left',
  'Lens data',
  'Audio levels',
]
