export { deleteAsset, isPurchaseOf, noteOnGear, saveAsset } from './editAssets'
export { planAfa, postAfa, writeAfa } from './postAfa'
export { rejoinBooks, shareBooks } from './shareBooks'
