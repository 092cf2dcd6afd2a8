import { Button } from '@components/Button';
import { Text } from '@components/Text';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { VideoPlayer } from '@platform/videoPlayer';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

interface ClipPlayerProps {
  path: string;
  onEnd: () => void;
}

/** Plays a local video file. Offers a retry if that fails. */
export function ClipPlayer({ path, onEnd }: ClipPlayerProps) {
  const [hasFailed, setFailed] = useState(false);
  if (!hasFailed) {
    return (
      <VideoPlayer path={path} onEnd={onEnd} onError={() => setFailed(true)} style={styles.fill} />
    );
  }
  return (
    <View style={styles.failure}>
      <Text style={styles.text}>{strings('localVideoViewerPage.videoPlayError')}</Text>
      <Button
        title={strings('localVideoViewerPage.replayButtonTitle')}
        onPress={() => setFailed(false)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { width: '100%', height: '100%' },
  failure: { alignItems: 'center', gap: 16 },
  text: { fontSize: 15, lineHeight: 22, color: COLOR.COLOR_WHITE },
});
