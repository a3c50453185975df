/** True in the development build, which also has the developer's pages. */
declare const __DEVELOPMENT__: boolean;
