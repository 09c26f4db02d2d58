import { isRecord } from '@/shared/utils/plain'
import { mapList, record, rowsOf, text, withFields, withRowIds, withShapes } from '../../normalizers/shape'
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
  shootLocations?: ShootLocation[]
  hotels?: ProductionHotel[]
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
} as const

const hotelFields = { name: 'text', address: 'text', phone: 'text', departmentRooms: 'text' } as const

/** Older data holds them as a point. */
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
  })

export function readProductionHub(stored: unknown): ProductionHub {
  const hub: ProductionHub = record(stored)
  return withFields(hub, {
    ...('shootLocations' in hub && {
      shootLocations: mapList(rowsOf<ShootLocation>(hub.shootLocations), readLocation),
    }),
    hotels: mapList(rowsOf<ProductionHotel>(hub.hotels), (hotel) => withShapes(hotel, hotelFields)),
  })
}

export const productionHub = projectSection('productionHub', {
  read: readProductionHub,
  refersTo: { parentId: null },
})
