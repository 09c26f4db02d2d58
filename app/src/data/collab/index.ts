export {
  CREW_DEPARTMENT_ORDER,
  CREW_ROLE_ALIASES,
  type CrewDepartment,
  crewRolesByDepartment,
  departmentLabel,
  departmentOfPerson,
  rolesToOffer,
  roleToDepartment,
} from './crewRoles'
