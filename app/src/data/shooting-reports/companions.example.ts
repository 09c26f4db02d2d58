import type { Example } from '../companions'
import { uploadShootingReport } from './services/uploadShootingReport'

export const example: Example = async (_project, text) => {
  // The project has a record of each kind, named like this.
  await uploadShootingReport(new Blob(['%PDF-', text], { type: 'application/pdf' }), 'dataProjects-one', text)
}
