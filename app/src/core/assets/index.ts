export { deleteAsset, isPurchaseOf, noteOnGear, saveAsset } from './editAssets'
export { planAfa, postAfa, writeAfa } from './postAfa'
export { hasLeftBooks, rejoinBooks, shareBooks } from './shareBooks'
