/** How the constants of a class are called: "dataStoreID" gives "DATA_STORE_ID". */
export const toConstant = (name: string): string => name.replace(/([a-z\d])([A-Z])/g, '$1_$2').toUpperCase();
