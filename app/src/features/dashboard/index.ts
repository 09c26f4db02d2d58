export { NewProjectForm } from './new-project/NewProjectForm'
export { useNewProjectFormFlag } from './new-project/useNewProjectFormFlag'
