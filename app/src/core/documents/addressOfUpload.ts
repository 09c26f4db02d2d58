import { photosOf } from '@/data/owned-gear'
import { contacts } from '@/data/records/contacts'
import { ownedGear } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import { getRecords } from '../records'

/** The page that shows a file which never reached the cloud, by the address that its record has meanwhile. */
export function addressOfUpload(reference: string): string | null {
  for (const { id, documents = [] } of getRecords(projects)) {
    const document = documents.find(({ cloud_path }) => cloud_path === reference)
    if (document) return addressOfDocument(id, document)
  }
  const contact = getRecords(contacts).find(({ photoUrl }) => photoUrl === reference)
  if (contact) return `/contacts?focus=contact:${encodeURIComponent(contact.id)}`
  const item = getRecords(ownedGear).find((one) =>
    photosOf(one).some(({ photo_url }) => photo_url === reference),
  )
  return item ? `/owned-gear?focus=gear:${encodeURIComponent(item.id)}` : null
}

export const addressOfDocument = (projectId: string, { id }: { id: string }): string =>
  `/project/${encodeURIComponent(projectId)}?tab=documents&focus=document:${encodeURIComponent(id)}`
