/*
 * Edits the office address of the project, which goes before the address of the owner's business
 * in useOfficeAddress. The business address is shown as the placeholder, so an emptied field tells
 * which start is used instead.
 */
import { updateProject } from '@/core/projects'
import { useTranslation } from '@/i18n'
import { TextField } from '../TextField'
import { useOfficeAddress } from './OfficeDrive'

/** Where the ways to the locations begin, if not at the address of the business. */
export function OfficeField({ projectId }: { projectId: string }) {
  const { t } = useTranslation()
  // The input takes `ofProject` and not the combined `address`: otherwise clearing it would put
  // the business address back as if it had been typed.
  const { ofProject, ofBusiness } = useOfficeAddress(projectId)
  return (
    <TextField
      label={t('places.office.title', 'Production office')}
      hint={t('places.office.hint', 'Each location says how long the drive from here takes.')}
      placeholder={ofBusiness || t('places.address', 'Address')}
      value={ofProject}
      autoComplete="off"
      onChange={(officeAddress) =>
        updateProject(
          projectId,
          (project) => ({ ...project, productionHub: { ...project.productionHub, officeAddress } }),
          {
            actionDescription: t('places.office.step', 'Change production office'),
            historyKey: 'places:office',
          },
        )
      }
    />
  )
}
