/** Where sheets lie that everybody with their address can read. */
export const callSheetBucket = 'call-sheets'

export const pathOfSheet = (folder: string, fileName: string): string => `${folder}/${fileName}.pdf`
