/*
 * Puts the button that generates gear alone in a padded tab, in its primary look.
 */
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { GenerateGear } from './GenerateGear'

export default function AutoGearTab({ projectId }: ProjectTabProps) {
  return (
    <div className="p-4">
      <GenerateGear projectId={projectId} variant="primary" />
    </div>
  )
}
