export type PickerAsset = {
  /** A link on this device. */
  uri: string;
  mimeType?: string | null;
  fileName?: string | null;
  /** Bytes. */
  fileSize?: number | null;
  /** A video's length in milliseconds. */
  duration?: number | null;
  /** Pixels; 0 when unknown. */
  width?: number;
  height?: number;
  /** The bytes themselves, where a browser holds them. */
  file?: Blob;
};

export type PickerResult =
  { canceled: true; assets: null } | { canceled: false; assets: PickerAsset[] };

type PictureOptions = {
  /** JPEG quality from 0 to 1; 1 leaves the file as it is. */
  quality?: number;
  /** Lets the person crop the picture before it is handed over. */
  allowsEditing?: boolean;
  /** The crop's shape, width to height. */
  aspect?: [number, number];
};

export type LibraryOptions = PictureOptions & {
  mediaType: 'images' | 'videos';
  /** More than 1 lets several be chosen. */
  selectionLimit?: number;
  videoMaxSeconds?: number;
};

export type CameraOptions = PictureOptions & { cameraType?: 'front' | 'back' };

export type ImagePicker = {
  /** Each asks where the person hasn't decided yet, and tells whether access is given. */
  requestLibraryPermission: () => Promise<boolean>;
  requestCameraPermission: () => Promise<boolean>;
  launchLibrary: (options: LibraryOptions) => Promise<PickerResult>;
  /** Takes one photo. */
  launchCamera: (options?: CameraOptions) => Promise<PickerResult>;
  /** What was chosen or taken while Android ended the app. `cameraOpenedAt`: where it was the camera that was open. */
  takeInterrupted: (cameraOpenedAt: number | null) => Promise<PickerResult>;
};
