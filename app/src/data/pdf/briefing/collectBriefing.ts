/*
 * Gathers the data of a briefing from a project, the device catalogue and library, the contacts
 * and the user's settings. Letters are assigned to the camera packages first, because the packages
 * and the cameras named beside each lens both take their letter and colour from them. The packages
 * are then built one after another, and weights, vehicle load and customs totals follow from the
 * same project. The result holds data only; layout is left to those who read it.
 */
import { type AddressBook, clientContactOf, isCompany } from '@/data/contacts'
import { deviceNumber, findDevice } from '@/data/devices'
import {
  allCameraPackages,
  assignCameraPackageLetters,
  comingItems,
  computeDeclaredTotals,
  computeGearWeightSummary,
  computeVehicleLoad,
  letterOf,
  listShootingDays,
  summarizeListWeights,
  unitWeights,
} from '@/data/projects'
import type { Contact } from '@/data/records/contacts'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { cameraColor } from '@/shared/utils/cameraColors'
import { getUserCurrency } from '@/shared/utils/currency'
import { pause } from '@/shared/utils/pause'
import { nameKey } from '@/shared/utils/shape'
import type { CameraPackage, DeviceCatalog, LibraryItem, Project } from '@/types'
import { reachableCrew } from '../buildPdfSnapshot'
import type { BriefingData, LensFacts } from './briefingData'
import { buildDeviceRoster } from './deviceRoster'
import { buildPackageDiagram } from './diagram'

interface BriefingSources {
  deviceCatalog: DeviceCatalog | null | undefined
  deviceLibrary: readonly LibraryItem[]
  contacts: AddressBook
  rentalHouses: readonly UserRentalHouse[]
  /** The user's own colours of cameras. */
  customColors?: unknown
  /** The focus monitor of a package that names none. */
  focusMonitorOf: (cameraPackage: CameraPackage) => string
  /**
   * Handed on unchanged as accentColor.
   */
  brandingAccentColor?: string
}

/**
 * Tries the keys in order, so the first one listed wins where a device has several. Zero counts as
 * missing: with 0 under the first key and 95 under the second, the result is 95.
 */
const firstNumber = (device: unknown, ...keys: string[]): number | undefined => {
  for (const key of keys) {
    const value = deviceNumber(device, key)
    if (value) return value
  }
  return undefined
}

/**
 * A fact that none of its keys provides stays undefined. Grams are preferred for the weight;
 * failing that, kilograms are converted, so 1.2 kg becomes 1200.
 */
function lensFacts(catalog: DeviceCatalog | null | undefined, name: string | undefined): LensFacts {
  const lens = findDevice(catalog, 'lenses', name)
  const kilograms = firstNumber(lens, 'weight_kg')
  return {
    frontMm: firstNumber(lens, 'frontDiameterMm', 'front_diameter_mm', 'front_diameter'),
    closeFocusM: firstNumber(lens, 'minFocusMeters', 'min_focus_meters'),
    lengthMm: firstNumber(lens, 'lengthMm', 'length_mm'),
    weightG: firstNumber(lens, 'weight_g') ?? (kilograms && kilograms * 1000),
  }
}

/** Whom to ring at the production and the client. */
function contactPeople(project: Project, contacts: AddressBook): Contact[] {
  // Empty keys are removed, or a contact without a company could match a project without a client.
  const companies = [project.projectRequirements?.productionCompany?.name, project.client]
    .map(nameKey)
    .filter(Boolean)
  const production = clientContactOf(project, contacts)
  // Filtering keeps the order of the address book and lists a person once, even one who matches on
  // both grounds. The production contact is compared by identity, so it has to be the same object
  // as in the shown contacts. It is tested first and therefore stays even if it is a company.
  return contacts.shown.filter(
    (contact) =>
      contact === production || (!isCompany(contact) && companies.includes(nameKey(contact.company))),
  )
}

/** Looks up everything that a briefing prints. */
export async function collectBriefing(project: Project, sources: BriefingSources): Promise<BriefingData> {
  const { deviceCatalog, deviceLibrary, contacts, rentalHouses, customColors, focusMonitorOf } = sources
  const letters = assignCameraPackageLetters(project)
  // An id that was given no letter falls back to index 0 instead of failing, so callers that must
  // not show such an id have to check it themselves.
  const lookOf = (id: string) => {
    const { index, letter } = letters.get(id) ?? { index: 0, letter: letterOf(0) }
    return { letter, color: cameraColor(index, customColors).color }
  }
  // Lenses can name packages that are not in the settings. Their ids are skipped with the help of
  // this set; otherwise lookOf would give them the letter and colour of index 0.
  const known = new Set(project.settings?.cameraPackages?.map(({ id }) => id))
  const packages: BriefingData['packages'][number][] = []
  const placeOf = (id: string) => letters.get(id)?.index ?? 0
  // Sorted by the assigned index, so that the packages follow one another in the order of their
  // letters.
  for (const pkg of allCameraPackages(project).sort((a, b) => placeOf(a.id) - placeOf(b.id))) {
    const { letter, color } = lookOf(pkg.id)
    packages.push({
      pkg,
      letter,
      color,
      roster: buildDeviceRoster(pkg, deviceCatalog),
      // Packages from before the editor noted it say that they have none.
      diagram:
        pkg.camera || pkg.diagramAvailable
          ? buildPackageDiagram(pkg, deviceCatalog, { letter, color })
          : null,
      focusMonitor: pkg.camera ? focusMonitorOf(pkg) : '',
    })
    // The project is read both before and after this await, so it must not be changed in place
    // while the briefing is being collected.
    await pause()
  }
  const { name, client, location, notes, temporaryCrew, shootSchedule, projectRequirements } = project
  const { transportation, cartsAccessories, providerPickupAppointments, lastExportedVersion } = project
  const crew = reachableCrew(project.crew, contacts)
  const weights = computeGearWeightSummary(project, deviceLibrary)
  const load = computeVehicleLoad(project, deviceLibrary)
  const weightOf = unitWeights(deviceLibrary)
  const carnet = project.logistics?.carnet
  // Totals are declared only for a carnet with at least one country of destination. Without them
  // customs stays undefined in the result.
  const declared = carnet?.destinationCountries?.length ? computeDeclaredTotals(project, deviceLibrary) : null
  return {
    project: {
      name,
      client,
      location,
      notes,
      crew,
      temporaryCrew,
      shootSchedule,
      projectRequirements,
      transportation,
      cartsAccessories,
      providerPickupAppointments,
      version: lastExportedVersion,
    },
    temporaryGear: project.temporaryGear.map((category) => {
      // The same items are printed and weighed, so the weight of a category agrees with its list.
      const items = comingItems([category])
      const weighed = items.map((item) => ({ quantity: item.quantity, weight: weightOf(item) }))
      return { ...category, items, weights: summarizeListWeights(weighed) }
    }),
    accentColor: sources.brandingAccentColor,
    shootingDays: listShootingDays(project).length,
    people: contactPeople(project, contacts).map(({ name: person, role, phone, email }) => ({
      name: person,
      role,
      phone,
      email,
    })),
    lenses: (projectRequirements?.lenses?.selectedLenses ?? []).map((lens) => ({
      ...lens,
      cameras: (lens.cameraPackageIds ?? [])
        .flatMap((id) => (known.has(id) ? lookOf(id) : []))
        .sort((a, b) => a.letter.localeCompare(b.letter)),
      facts: lensFacts(deviceCatalog, lens.name),
    })),
    packages,
    rentalHouses: rentalHouses.map(({ id, name: house }) => ({ id, name: house })),
    weights: {
      total: weights.total,
      perCategory: weights.perCategory,
      unweighed: weights.unweighedItems,
      payloadKg: load.hasKnownPayload ? load.fleetPayloadKg : undefined,
    },
    customs:
      declared && carnet
        ? {
            units: declared.itemCount,
            value: declared.totalDeclaredValue,
            currency: getUserCurrency(),
            weightKg: declared.totalWeightKg,
            countries: carnet.destinationCountries,
            number: carnet.number,
          }
        : undefined,
  }
}
