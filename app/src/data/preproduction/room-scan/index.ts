export * from './parseRoomScan'
export * from './roomScanPlugin'
export * from './scanToNodes'
