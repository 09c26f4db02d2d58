/*
 * Shows the project board with the trash as its view.
 */
import { ProjectBoard } from './ProjectBoard'

export default function TrashRoute() {
  return <ProjectBoard view="trash" />
}
