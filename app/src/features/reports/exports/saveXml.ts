import type { ElsterFile } from '@/data/accounting/tax'
import { saveFile } from '@/shared/utils/io/saveFile'

/** Test files say so by their name. */
export async function saveXml({ xml, testmode }: ElsterFile, name: string): Promise<string> {
  const filename = `${name}${testmode ? '-TEST' : ''}.xml`
  await saveFile(new Blob([xml], { type: 'application/xml;charset=utf-8;' }), filename)
  return filename
}
