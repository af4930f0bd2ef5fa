/**
 * A browser has to hold on to the files that were picked until they are uploaded; the phone reads them again from
 * their link, so there is nothing to forget.
 */
export function forgetPickedFiles(): void {}
