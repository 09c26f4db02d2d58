/** Stands in records for the person at this device. In a row of somebody else it means that person. */
export const localUid = 'local'
