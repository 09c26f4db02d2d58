import { ProjectBoard } from './ProjectBoard'

export default function ArchivedRoute() {
  return <ProjectBoard view="archived" />
}
