import type { ErpamLine } from './erpamLines'
import { type ErpamHead, erpamColumnWidths, erpamSheet } from './erpamSheet'

/** The list as a file for spreadsheet programs. The writer is loaded only now. */
export async function generateErpamWorkbook(lines: readonly ErpamLine[], head: ErpamHead): Promise<Blob> {
  const { default: writeExcelFile } = await import('write-excel-file/universal')
  return writeExcelFile(erpamSheet(lines, head), {
    sheet: 'ERPAM',
    columns: erpamColumnWidths.map((width) => ({ width })),
  }).toBlob()
}
