import { getCurrentUid } from '@/data/auth'
import type { Example } from '../companions'
import { damagePhotoFiles } from './services/damagePhotoFiles'
import { damageReportPhotoService } from './services/damageReportPhotoService'

export const example: Example = async (_project, text) => {
  // The project has a record of each kind, named like this.
  const report = 'damageReports-one'
  const path = await damagePhotoFiles.keep(
    report,
    `${text}.webp`,
    new Blob(['RIFF0000WEBP', text], { type: 'image/webp' }),
  )
  const photo = { id: text, path, hash: 'hash-unavailable' }
  await damageReportPhotoService.uploadPhotoToCloud(photo, report, getCurrentUid() ?? '')
}
