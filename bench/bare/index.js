import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { NavigationContainer } from '@react-navigation/native';
import { createStackNavigator } from '@react-navigation/stack';
import { registerRootComponent } from 'expo';
import { FlatList, StyleSheet, Text, View } from 'react-native';

// Comparison app with the navigation of the real app and five fixed cards. It shows how much time the
// framework itself takes.

const Stack = createStackNavigator();
const Tabs = createBottomTabNavigator();

const Home = () => (
  <FlatList
    data={['0000', '0001', '0002', '0003', '0004']}
    numColumns={2}
    keyExtractor={(id) => id}
    renderItem={({ item }) => (
      <View style={styles.card}>
        <Text>{`Door ${item}`}</Text>
      </View>
    )}
  />
);

const Mine = () => <Text>Me</Text>;

const MainTabs = () => (
  <Tabs.Navigator screenOptions={{ headerShown: false }}>
    <Tabs.Screen name="home" component={Home} />
    <Tabs.Screen name="mine" component={Mine} />
  </Tabs.Navigator>
);

const styles = StyleSheet.create({ card: { width: '50%', height: 176, padding: 14 } });

registerRootComponent(() => (
  <NavigationContainer>
    <Stack.Navigator screenOptions={{ headerShown: false }}>
      <Stack.Screen name="main" component={MainTabs} />
    </Stack.Navigator>
  </NavigationContainer>
));
