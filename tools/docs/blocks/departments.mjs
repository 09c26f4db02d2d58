// departments: the departments of a crew, with the roles that each offers.
import { literalOf, readCode, table } from '../code.mjs'
import { textOf } from '../words.mjs'

const { declared } = readCode('app/src/data/collab/crewRoles.ts')
const constant = (name) => literalOf(declared.get(name).node.init)

export default () => {
  const roles = constant('crewRolesByDepartment')
  return table(
    ['Department', 'Roles'],
    constant('CREW_DEPARTMENT_ORDER').map((department) => [
      textOf(`contacts.department.${department}`),
      roles[department].map(([english]) => english).join(', '),
    ]),
  )
}
