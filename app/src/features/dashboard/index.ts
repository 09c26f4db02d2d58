export { NewProjectForm } from './new-project/NewProjectForm'
export { isNewProjectAsked, useNewProjectFormFlag } from './new-project/useNewProjectFormFlag'
