/** True in development builds, which carry the catalogue of controls and stand-ins. */
declare const __CATALOGUE__: boolean;
