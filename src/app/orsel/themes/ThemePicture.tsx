import { RemoteImage } from '@components/RemoteImage';
import { useRetryOnReconnect } from '@components/useRetryOnReconnect';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { Log_W } from '@orsel/foundation/log/Log';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import type { Theme } from '@orsel/generallock/themes';
import { files } from '@platform/files';
import { useCallback, useEffect, useState } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

interface ThemePictureProps {
  lockInfo: CardDeviceInfoModel;
  theme: Theme;
  fit?: 'contain' | 'cover';
  style?: StyleProp<ViewStyle>;
}

/** Shows a placeholder if the version of `themeDesc` is unknown. */
export function ThemePicture({ fit = 'contain', ...props }: ThemePictureProps) {
  const { theme, style } = props;
  const { ver, url } = theme.themeDesc;
  switch (ver) {
    case undefined:
    case 4:
      return <RemoteImage uri={url} resizeMode={fit} style={style} />;
    case 2:
    case 3:
      return <EncryptedPicture {...props} fit={fit} />;
    default:
      return <RemoteImage uri={undefined} resizeMode={fit} style={style} />;
  }
}

/** The decrypted picture is cached on the phone. */
function EncryptedPicture(props: ThemePictureProps & { fit: 'contain' | 'cover' }) {
  const { lockInfo, theme, fit, style } = props;
  const [path, setPath] = useState<string>();
  const [hasFailed, setFailed] = useState(false);
  // Reloading the themes creates a new `theme` object, which retries a failed download.
  const load = useCallback(() => {
    let isActive = true;
    fetchPicture(lockInfo, theme).then(({ data }) => {
      if (isActive) {
        setPath(data?.filePath);
        setFailed(!data);
      }
    });
    return () => {
      isActive = false;
    };
  }, [lockInfo, theme]);
  useEffect(load, [load]);
  useRetryOnReconnect(hasFailed, load);

  const deleteDamagedCopy = (damagedPath: string) => {
    setPath(undefined);
    setFailed(true);
    files
      .remove(damagedPath)
      .catch((error) => Log_W('A damaged picture could not be deleted', error));
  };

  return (
    <RemoteImage
      uri={path}
      resizeMode={fit}
      style={style}
      // Also shown while the picture loads, because there is no `uri` yet.
      failureIcon={hasFailed ? 'imageOffOutline' : 'imageOutline'}
      onError={path ? () => deleteDamagedCopy(path) : undefined}
    />
  );
}

async function fetchPicture(
  lockInfo: CardDeviceInfoModel,
  theme: Theme,
): Operation<{ filePath: string }> {
  const locks = generalLocks();
  const encrypted = await locks.downloadTheme(theme, lockInfo);
  return encrypted.failure ? encrypted : locks.decryptTheme(encrypted.data.filePath, lockInfo);
}
