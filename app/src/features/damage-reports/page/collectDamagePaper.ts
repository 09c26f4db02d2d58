import { findContact } from '@/core/contacts'
import { loadGearTitle, readDevices } from '@/core/devices/gearTitle'
import { getRecord, getRecords } from '@/core/records'
import {
  affectedItemsOf,
  affectedSerialsOf,
  damageTypeName,
  dayOfIncident,
  projectOfSubrental,
  severityName,
  unitsHitOf,
} from '@/data/damage-reports'
import { coverOnDay, getReplacementValue, hasEstimatedValue } from '@/data/insurance'
import { insuranceStatusLabel } from '@/data/insurance/statusLabel'
import { serialsOf } from '@/data/owned-gear'
import type { PdfDocuments } from '@/data/pdf'
import type { DamageReport } from '@/data/records/damageReports'
import { gearSets } from '@/data/records/gearSets'
import { ownedGear } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import type { Translate } from '@/i18n'
import { convertToJpeg } from '@/shared/services/imageProcessor'
import { imageStorageService } from '@/shared/services/imageStorageService'
import { reportWarn } from '@/shared/services/logger'
import { readBlobAsDataUrl } from '@/shared/utils/io/readBlobAsDataUrl'

type Paper = PdfDocuments['damageReport']

/** Half a page at 200 dots an inch. */
const printedEdge = 1000

const ready = new Map<string, Promise<string | null>>()

/** A photo as paper needs it. The page asks ahead, so that its PDF waits for none. */
export function preparePhoto(path: string): Promise<string | null> {
  const photo = ready.get(path) ?? readPhoto(path)
  ready.set(path, photo)
  // A photo that isn't here may come from another device later: the next call looks again.
  void photo.then((image) => image ?? ready.delete(path))
  return photo
}

async function readPhoto(path: string): Promise<string | null> {
  try {
    const file = await imageStorageService.getImageFile(path)
    return file && (await readBlobAsDataUrl(await convertToJpeg(file, printedEdge)))
  } catch (error) {
    reportWarn({ message: 'A photo is missing on a damage report', error, source: 'collectDamagePaper' })
    return null
  }
}

/** All that a report says, with its gear as it is now. */
export async function collectDamagePaper(report: DamageReport, t: Translate): Promise<Paper> {
  const { subrental_id, project_id, photos = [], witness_contact_ids = [] } = report
  const rental = getRecord(rentalTransactions, subrental_id ?? '')
  const project =
    rental && project_id === projectOfSubrental(rental.id) ? null : getRecord(projects, project_id)
  const personOf = (id: string | null | undefined) => {
    const { name = '', phone = '', email = '' } = findContact(id) ?? {}
    return [name, phone, email].filter(Boolean).join(', ')
  }
  const day = dayOfIncident(report)
  const titleOf = await loadGearTitle()
  const devices = readDevices()
  return {
    project: project?.name ?? '',
    rental: rental?.renter_name || rental?.name || '',
    date: report.incident_date ?? '',
    location: report.location ?? '',
    kind: damageTypeName(t, report.damage_type),
    severity: severityName(t, report.severity),
    description: report.description ?? '',
    policeNumber: report.police_report_number ?? '',
    cost: report.estimated_repair_cost ?? null,
    currency: report.currency || 'EUR',
    responsible: [personOf(report.responsible_contact_id), report.responsible_party ?? ''].filter(Boolean),
    witnesses: [...witness_contact_ids.map(personOf), report.witnesses ?? ''].filter(Boolean),
    items: affectedItemsOf(report, getRecords(ownedGear)).flatMap((id) => {
      const item = getRecord(ownedGear, id)
      if (!item) return []
      const units = unitsHitOf(report, serialsOf(item))
      const { status, policy } = coverOnDay(item, { day, units, gearSets: getRecords(gearSets) })
      return {
        name: titleOf(item),
        serials: affectedSerialsOf(report, serialsOf(item)).join(', '),
        value: getReplacementValue(item, devices),
        isEstimated: hasEstimatedValue(item, devices),
        cover: insuranceStatusLabel(status, t),
        policy: [policy?.provider, policy?.policy_number].filter(Boolean).join(', '),
      }
    }),
    photos: (await Promise.all(photos.map(({ path }) => preparePhoto(path)))).map((image, index) => ({
      image,
      hash: photos[index]?.hash ?? '',
    })),
  }
}
