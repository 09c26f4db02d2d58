export { NewProjectForm } from './dashboard/NewProjectForm'
export { useNewProjectFormFlag } from './hooks/dashboard/useNewProjectFormFlag'
