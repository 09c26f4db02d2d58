import { isRecord } from '@/shared/utils/plain'
import { mapList, record, rowsOf, text, withFields, withRowIds, withShapes } from '@/shared/utils/shape'
import { projectSection } from '../../recordSection'

/** What somebody drew on the picture of a place; measured in pixels of that picture. */
export type SketchMark =
  | { id: string; type: 'line'; points: number[]; color?: string }
  | { id: string; type: 'pin'; x: number; y: number; color?: string; label?: string }

/** A map or photo of a place with the way in, the parking and so on. */
export interface LocationSketch {
  /** "{OPFS}:images/…" */
  image: string
  annotations: SketchMark[]
}

/** Where something is shot. */
export interface ShootLocation {
  id: string
  name?: string
  address?: string
  /** "52.52, 13.405": one text, so that merging can't take north from one device and east from another. */
  coordinates?: string
  /** Follows the coordinates until somebody chooses another one: "Europe/Berlin". */
  timezone?: string
  isPrimary?: boolean
  /** A set inside another place, whose address and logistics it shares. */
  parentId?: string
  parkingDirections?: string
  /** Where hair, make-up and costume work. */
  hmuBase?: string
  powerNotes?: string
  logisticsNotes?: string
  sketch?: LocationSketch
  /** "scouting", "option", "confirmed", "backup" or "rejected". */
  status?: string
  /** "INT", "EXT" or both. */
  intExt?: string
  dayNight?: string
  /** "2026-02-19 07:00 to 20:00", or in words. */
  availableDates?: string
  dimensions?: string
  /** Scenes that are shot at this place. */
  sceneIds?: string[]
  photos?: LocationPhoto[]
  accessNotes?: string
  loadInNotes?: string
  keyHolder?: string
  wardrobe?: string
  holding?: string
  videoVillage?: string
  productionOffice?: string
  equipmentArea?: string
  restrooms?: string
  cateringArea?: string
  generatorNotes?: string
  networkNotes?: string
  soundNotes?: string
  lightNotes?: string
  constraints?: string
  contactName?: string
  contactPhone?: string
  contactEmail?: string
  contactNotes?: string
  hospital?: string
  safetyNotes?: string
  locationFee?: string
  deposit?: string
  insurance?: string
  notes?: string
}

export interface LocationPhoto {
  id: string
  /** "{OPFS}:images/…", or its address in the cloud. */
  url: string
  pendingBlobKey?: string
  pendingClientToken?: string
  caption?: string
}

/** Where the production sleeps. */
export interface ProductionHotel {
  id: string
  name?: string
  address?: string
  phone?: string
  /** Which department sleeps where. */
  departmentRooms?: string
  isPrimary?: boolean
}

/** Where the production works and sleeps. */
export interface ProductionHub {
  /** The places where scenes are shot. */
  shootLocations?: ShootLocation[]
  hotels?: ProductionHotel[]
  /** Where the production works, if not at the address of its owner's business. */
  officeAddress?: string
}

declare module '@/types/project' {
  interface ProjectSections {
    productionHub?: ProductionHub
  }
}

const locationFields = {
  name: 'text',
  address: 'text',
  timezone: 'text',
  parkingDirections: 'text',
  hmuBase: 'text',
  powerNotes: 'text',
  logisticsNotes: 'text',
  status: 'text',
  intExt: 'text',
  dayNight: 'text',
  availableDates: 'text',
  dimensions: 'text',
  accessNotes: 'text',
  loadInNotes: 'text',
  keyHolder: 'text',
  wardrobe: 'text',
  holding: 'text',
  videoVillage: 'text',
  productionOffice: 'text',
  equipmentArea: 'text',
  restrooms: 'text',
  cateringArea: 'text',
  generatorNotes: 'text',
  networkNotes: 'text',
  soundNotes: 'text',
  lightNotes: 'text',
  constraints: 'text',
  contactName: 'text',
  contactPhone: 'text',
  contactEmail: 'text',
  contactNotes: 'text',
  hospital: 'text',
  safetyNotes: 'text',
  locationFee: 'text',
  deposit: 'text',
  insurance: 'text',
  notes: 'text',
  sceneIds: 'texts',
} as const

const hotelFields = { name: 'text', address: 'text', phone: 'text', departmentRooms: 'text' } as const

/** Older data holds coordinates as a point. */
function readCoordinates(stored: unknown): string {
  if (!isRecord(stored)) return text(stored)
  const { lat = stored.latitude, lng = stored.lon ?? stored.longitude } = stored
  return Number.isFinite(lat) && Number.isFinite(lng) ? `${lat}, ${lng}` : ''
}

const readSketch = (stored: LocationSketch): LocationSketch =>
  withFields(stored, {
    image: text(stored.image),
    annotations: withRowIds(Array.isArray(stored.annotations) ? stored.annotations.filter(isRecord) : []),
  } as Partial<LocationSketch>)

const readLocation = (location: ShootLocation): ShootLocation =>
  withFields(withShapes(location, locationFields), {
    ...('coordinates' in location && { coordinates: readCoordinates(location.coordinates) }),
    ...(isRecord(location.sketch) && { sketch: readSketch(location.sketch) }),
    ...(location.photos && { photos: rowsOf<LocationPhoto>(location.photos) }),
  })

export function readProductionHub(stored: unknown): ProductionHub {
  const hub: ProductionHub = record(stored)
  return withFields(hub, {
    ...('shootLocations' in hub && {
      shootLocations: mapList(rowsOf<ShootLocation>(hub.shootLocations), readLocation),
    }),
    hotels: mapList(rowsOf<ProductionHotel>(hub.hotels), (hotel) => withShapes(hotel, hotelFields)),
    ...('officeAddress' in hub && { officeAddress: text(hub.officeAddress) }),
  })
}

export const productionHub = projectSection('productionHub', {
  read: readProductionHub,
  inTemplates: 'places',
  refersTo: { parentId: null, sceneIds: 'scenes' },
  toldToMembers: true,
})
