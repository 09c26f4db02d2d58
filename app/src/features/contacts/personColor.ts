import { type CrewDepartment, departmentOfPerson } from '@/data/collab'
import { isCompany } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'

/** Places in the palette: who works together has one colour. */
const colors: Record<CrewDepartment, number> = {
  camera: 9,
  grip: 12,
  light: 4,
  sound: 5,
  production: 2,
  art: 7,
  hmu: 3,
  post: 10,
}

export function personColor(
  contact: Pick<Contact, 'type' | 'department' | 'role' | 'roles' | 'defaultRole'>,
): number {
  const department = isCompany(contact) ? undefined : departmentOfPerson(contact)
  return department ? colors[department] : 6
}
