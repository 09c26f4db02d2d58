import type { ElsterFile } from '@/data/accounting/tax'
import { exportFile } from '@/shared/hooks/documents/exportFile'

/** Test files say so by their name. */
export async function saveXml({ xml, testmode }: ElsterFile, name: string): Promise<string> {
  const filename = `${name}${testmode ? '-TEST' : ''}.xml`
  await exportFile(new Blob([xml], { type: 'application/xml;charset=utf-8;' }), filename)
  return filename
}
