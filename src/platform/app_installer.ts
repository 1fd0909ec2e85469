interface PackageIdentity {
  name: string;
  /** Fingerprint of the certificate that the package is signed with */
  certificate: string;
}

/** Puts a downloaded version of the app in the place of the running one. */
export interface AppInstaller {
  ownIdentity(): Promise<PackageIdentity>;
  /** Undefined when the file is no package. */
  identityOf(path: string): Promise<PackageIdentity | undefined>;
  open(path: string): Promise<void>;
}

/** Opens the phone's installer, but only for a package that comes from whoever made this app. */
export async function installApk(installer: AppInstaller, path: string): Promise<'opened' | 'foreign'> {
  const [own, other] = await Promise.all([installer.ownIdentity(), installer.identityOf(path)]);
  if (other?.name !== own.name || other.certificate !== own.certificate) return 'foreign';
  await installer.open(path);
  return 'opened';
}
