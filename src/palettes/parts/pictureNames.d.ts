/** The paths of all pictures of the icon libraries below the pages; only tests have this module. */
declare module 'virtual:picture-names' {
  const names: readonly string[];
  export default names;
}
