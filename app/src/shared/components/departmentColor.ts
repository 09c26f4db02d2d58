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

/** The place in the palette for somebody's `Face`. */
export function departmentColor(
  person: Pick<Contact, 'department' | 'role' | 'roles' | 'defaultRole'> & { type?: Contact['type'] },
): number {
  const department = isCompany(person) ? undefined : departmentOfPerson(person)
  return department ? colors[department] : 6
}
