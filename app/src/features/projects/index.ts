export { NewProjectForm } from './dashboard/NewProjectForm'
