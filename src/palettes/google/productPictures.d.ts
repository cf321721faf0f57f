/** Made by `scripts/product-pictures.ts`. */
declare module 'virtual:product-pictures' {
  // Keys are plain strings, so a misspelt name still type-checks.
  const pictures: Readonly<Record<string, { box: readonly [number, number, number, number]; content: string }>>;
  export default pictures;
}
